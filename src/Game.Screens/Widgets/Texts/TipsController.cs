using Engine.Input;
using Game.Account.Modes;
using Game.Match.Animals;
using Game.Platform.Collections;
using Game.Platform.Preferences;
using Game.Platform.Texts;

namespace Game.Screens.Widgets;

/// <summary>A tip that shows while the player waits.</summary>
/// <param name="Key">Key of its text.</param>
public readonly partial record struct Tip(string Key)
{
    [Dependency] private static partial InputState Input { get; }

    private static readonly Key[] Steps = [Engine.Input.Key.W, Engine.Input.Key.A, Engine.Input.Key.S, Engine.Input.Key.D];

    /// <summary>The values in the text: the names of the keys for walking on the player's keyboard layout.</summary>
    public object?[] Tokens => [string.Join(' ', Steps.Select(Input.NameOf))];

    public string Message => Localize(Key, Tokens);
}

/// <summary>The tips that suit the player and the match, in random order.</summary>
public sealed partial class TipsController
{
    [Dependency] private static partial InputState Input { get; }

    public const double DurationToShowTipInSeconds = 8;

    private const int MaxTipsIndex = 200;
    private const int MaxTrophiesToShowBeginnersTips = 500;

    private int _currentTipIndex;

    /// <param name="keyPrefix">The beginning of the tips' keys, which end with a number.</param>
    /// <param name="selectedCharacter">The player's animal, for tips about it.</param>
    /// <param name="mode">The mode of the match that the player waits for.</param>
    public TipsController(string keyPrefix, string? selectedCharacter = null, GameModeType mode = GameModeType.Solo)
    {
        for (var number = 1; number <= MaxTipsIndex; number++)
        {
            var key = keyPrefix + number;
            if (LocalizationManager.ContainsKey(key) && Fits(key, selectedCharacter, mode))
                Tips.Add(new Tip(key));
        }

        Tips.Shuffle();
    }

    public List<Tip> Tips { get; } = [];

    /// <summary>Returns the next tip. Its key is empty if there is none.</summary>
    public Tip FetchTip()
    {
        if (Tips.Count == 0)
            return new Tip("");

        _currentTipIndex = (_currentTipIndex + 1) % Tips.Count;
        return Tips[_currentTipIndex];
    }

    private static bool Fits(string key, string? character, GameModeType mode) => key switch
    {
        // In a deathmatch, nothing burns, no house hides anything, and nobody chooses where to land.
        "tip_matchmaking_1" or "tip_matchmaking_4" or "tip_matchmaking_6" or "tip_matchmaking_7" or "tip_matchmaking_14" when mode.IsDeathmatch() => false,
        "loading_message_17" or "loading_message_18" => PlayerPreferences.GetMaxTrophies() <= MaxTrophiesToShowBeginnersTips && Input is { IsTouchUsed: false, IsGamepadUsed: false },
        "tip_matchmaking_12" => character != null && character != CharacterEnum.Penguin.ToCharacterId(),
        "tip_matchmaking_14" => character == CharacterEnum.Turtle.ToCharacterId(),
        "tip_matchmaking_15" => character == CharacterEnum.Chameleon.ToCharacterId(),
        _ => true,
    };
}
