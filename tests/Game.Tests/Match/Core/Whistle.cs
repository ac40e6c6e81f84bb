using Game.Match.Flow;

namespace Game.Tests.Match.Core;

/// <summary>A referee that only knows the state of the match.</summary>
public sealed partial class Whistle : MatchReferee
{
    public MatchState At { get; set; }

    public override MatchState State => At;

    public override TeamManager TeamManager => Teams;

    public Teams Teams { get; } = new();
}
