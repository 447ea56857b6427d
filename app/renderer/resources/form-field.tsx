export { FormField } from '@/foundation/ui/form-field'
