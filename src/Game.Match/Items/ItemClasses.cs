namespace Game.Match.Items;

/// <summary>Finds the item class for an attribute.</summary>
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

    /// <summary>The item to which an attribute belongs; null for attributes that no item class uses.</summary>
    public ItemAttrAttribute? Find(string attribute) => _items.GetValueOrDefault(attribute);
}
