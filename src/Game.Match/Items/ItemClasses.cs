namespace Game.Match.Items;

/// <summary>Finds out what an attribute of a player brings into a match.</summary>
internal sealed class ItemClasses
{
    private readonly Dictionary<string, ItemAttrAttribute> _items = [];

    public ItemClasses()
    {
        foreach (var item in Classes.With<ItemAttrAttribute>())
        {
            foreach (var key in item.Keys)
                _items[key] = item;
        }
    }

    /// <summary>The item that an attribute belongs to; none for attributes of other things.</summary>
    public ItemAttrAttribute? Find(string attribute) => _items.GetValueOrDefault(attribute);
}
