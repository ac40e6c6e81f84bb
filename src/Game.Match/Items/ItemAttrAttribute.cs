namespace Game.Match.Items;

/// <summary>Names the attributes of an item. A player with any of them has the item.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ItemAttrAttribute(params string[] keys) : ClassAttribute<BaseItemController>
{
    public IReadOnlyList<string> Keys { get; } = keys;
}
