using Game.Match.Animals;

namespace Game.Match.Bots;

/// <summary>How bots of one strength behave, for some characters in their own way.</summary>
public sealed partial class BotProfileObject : DataAsset
{
    [Field] private BotProfileConfig _default = new();

    /// <summary>By the keys of the characters.</summary>
    [Field] private Dictionary<string, BotProfileConfig> _characters = [];

    public BotProfileConfig GetBotProfile(string characterKey) => _characters.GetValueOrDefault(characterKey, _default);
}
