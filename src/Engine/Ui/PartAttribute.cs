namespace Engine.Ui;

/// <summary>Marks a field that receives the element whose id, in the component's own template, is the field's name.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class PartAttribute : Attribute;
