namespace Engine;

/// <summary>Names the root elements, template elements or file extensions (".svg") that a loader or builder takes care of.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ContentLoaderAttribute(params string[] keys) : Attribute
{
    public string[] Keys => keys;
}
