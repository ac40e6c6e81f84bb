using System.ComponentModel;

namespace Engine;

/// <summary>Something that has a key which nothing else on its list has; for an attribute, its first argument.</summary>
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
