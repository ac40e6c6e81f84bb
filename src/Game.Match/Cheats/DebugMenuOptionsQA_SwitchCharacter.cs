using Game.Account.Items;
using Game.Match.Animals;
using Game.Platform.Cheats;

namespace Game.Match.Cheats;

/// <summary>Lets a tester choose an animal and up to four different items. The items are known once a player has logged in.</summary>
[DebugPage(DebugPages.QA)]
public sealed class DebugMenuOptionsQA_SwitchCharacter : DebugOptionsContainer
{
    private const string SwitchCharacter = "Switch Character";

    /// <summary>Several slots can be empty at the same time.</summary>
    private const string NoItem = "";

    private readonly string[] _itemKeys = [NoItem, NoItem, NoItem, NoItem];
    private string _excluded = NoItem;

    public CharacterEnum TargetCharacter { get; set; }

    public IReadOnlyList<string> ItemsSelected => _itemKeys;

    /// <summary>Adds an entry for each item that players can have. Only the first call has an effect.</summary>
    public void Initialize(IEnumerable<string> itemKeys)
    {
        if (Entries.Count > 0)
            return;

        string[] keys = [NoItem, .. itemKeys];
        Add(new ChoiceEntry("Character", Enum.GetNames<CharacterEnum>(), () => $"{TargetCharacter}", name => TargetCharacter = Enum.Parse<CharacterEnum>(name)) { Category = SwitchCharacter, Sort = 2 });
        for (var i = 0; i < _itemKeys.Length; i++)
        {
            var slot = i;
            Add(new ChoiceEntry($"Item{slot}", keys, () => _itemKeys[slot], key => _itemKeys[slot] = IsTaken(key) ? _itemKeys[slot] : key)
            {
                Category = SwitchCharacter,
                Sort = 3 + slot,
                Describe = GetItemName,
                IsTaken = IsTaken,
            });
        }

        // Nothing reads this choice yet.
        Add(new ChoiceEntry("ItemToExclude", keys, () => _excluded, key => _excluded = key) { Category = "Exclusion from Unlocks", Describe = GetItemName, FindListener = static () => false });
    }

    private static string GetItemName(string itemKey) => itemKey.Length > 0 ? Localize(MetagameItem.LocKeyName(itemKey)) : "";

    private bool IsTaken(string key) => key != NoItem && _itemKeys.Contains(key);
}
