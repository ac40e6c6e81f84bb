using Game.Match.Animals;

namespace Game.Match.Bots;

/// <summary>Trophies from which on bots play an animal, and trophies from which on they play it most often.</summary>
public partial record struct BotConfig
{
    [Field] public int MinTrophies { get; set; }
    [Field] public int NormalTrophies { get; set; }
    [Field] public CharacterEnum Character { get; set; }
}
