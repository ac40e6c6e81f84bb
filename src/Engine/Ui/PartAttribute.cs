namespace Engine.Ui;

/// <summary>Marks a field that holds the element of the same name: that of the same id in the component's own template.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class PartAttribute : Attribute;
