using Game.Match.Animals;

namespace Game.Match.Bots;

/// <summary>From which trophies on bots play a character, and from which on they play it most.</summary>
public partial record struct BotConfig
{
    [Field] public int MinTrophies { get; set; }
    [Field] public int NormalTrophies { get; set; }
    [Field] public CharacterEnum Character { get; set; }
}
