namespace Engine;

/// <summary>Marks a property that templates can bind to as "{Name}".</summary>
/// <remarks>
/// Screens update when anything changes that the getter reads: other marked properties, observable values and lists.
/// A property that is declared partial stores an observable value itself. In a component, templates can also set it.
/// </remarks>
[AttributeUsage(AttributeTargets.Property)]
public sealed class BindAttribute : Attribute;
