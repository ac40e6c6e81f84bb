using System.ComponentModel;

namespace Engine;

/// <summary>An item with a key that is unique on its list; for an attribute, the key is its first argument.</summary>
public interface IKeyed<out TKey> : IKeyed where TKey : notnull
{
    new TKey Key { get; }

    object IKeyed.Key => Key;
}

/// <inheritdoc cref="IKeyed{TKey}"/>
[EditorBrowsable(EditorBrowsableState.Never)]
public interface IKeyed
{
    object Key { get; }
}
