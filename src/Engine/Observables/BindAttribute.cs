namespace Engine;

/// <summary>Marks a property that templates read as "{Name}".</summary>
/// <remarks>
/// Whatever it is made of, screens follow: the other marked properties, observable values and lists, and everything that reads them.
/// One that is declared partial keeps a value by itself. In a component, templates can also set it.
/// </remarks>
[AttributeUsage(AttributeTargets.Property)]
public sealed class BindAttribute : Attribute;
