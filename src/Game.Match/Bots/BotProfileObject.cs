using Game.Match.Animals;

namespace Game.Match.Bots;

/// <summary>Profiles for bots of one strength: a default and exceptions for single animals.</summary>
public sealed partial class BotProfileObject : DataAsset
{
    [Field] private BotProfileConfig _default = new();

    /// <summary>Profiles by the key of the animal.</summary>
    [Field] private Dictionary<string, BotProfileConfig> _characters = [];

    public BotProfileConfig GetBotProfile(string characterKey) => _characters.GetValueOrDefault(characterKey, _default);
}
