using Protos;

namespace Game.Match.Bots;

/// <summary>Profiles for matches from a number of trophies on.</summary>
public sealed partial class BotRange
{
    [Field] public int MinTrophies { get; set; }
    [Field] public BotStrategy Strategy { get; set; }
    [Field] public BotProfileObject? BotProfile { get; set; }
}
