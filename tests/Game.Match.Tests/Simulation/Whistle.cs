using Game.Match.Flow;

namespace Game.Match.Tests.Simulation;

/// <summary>A referee whose match is in the state that the test sets.</summary>
public sealed partial class Whistle : MatchReferee
{
    public MatchState At { get; set; }

    public override MatchState State => At;
}
