/*
 * Keeps one value, level and maximum level for each attribute key, in the order in which the keys
 * were added. InitializeAttribute creates an entry, and only then can ApplyOperation change its
 * value, as the factory does for each effect of an item.
 */
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>The attributes that a player's items and upgrades give in a match, by name.</summary>
public sealed class GameplayAttributes
{
    public const string OperationMultiply = "multiply";
    public const string OperationAdd = "add";

    private readonly OrderedDictionary<string, GameplayAttributeValue> _attributes = new(20);

    public IReadOnlyDictionary<string, GameplayAttributeValue> Attributes => _attributes;

    public IEnumerable<string> AvailableAttributes => _attributes.Keys;

    public bool Has(string key) => _attributes.ContainsKey(key);

    /// <summary>
    /// A missing key gives false, not an error.
    /// </summary>
    public bool IsAttributeInMaxLevel(string key) => _attributes.TryGetValue(key, out var attribute) && attribute.Level == attribute.MaxLevel;

    /// <summary>Adds an attribute, which must not exist yet.</summary>
    public void InitializeAttribute(string key, GameplayAttributeValue value) => _attributes.Add(key, value);

    /// <summary>
    /// Changes the value alone and keeps both levels: 2 multiplied by 1.5 becomes 3, still at the
    /// same level. The key must exist, because the indexer throws for a missing one, even if the
    /// operation is invalid.
    /// </summary>
    public void ApplyOperation(string operation, string key, float operand)
    {
        var attribute = _attributes[key];
        switch (operation)
        {
            case OperationMultiply:
                _attributes[key] = attribute with { Value = attribute.Value * operand };
                break;
            case OperationAdd:
                _attributes[key] = attribute with { Value = attribute.Value + operand };
                break;
            default:
                Log.Error($"<GameplayAttributes> Invalid operation {operation}");
                break;
        }
    }
}
