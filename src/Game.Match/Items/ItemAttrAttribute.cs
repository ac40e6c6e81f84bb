namespace Game.Match.Items;

/// <summary>Names the attributes of which any gives a player the item.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ItemAttrAttribute(params string[] keys) : ClassAttribute<BaseItemController>
{
    public IReadOnlyList<string> Keys { get; } = keys;
}
