using Game.Match.Simulation;

namespace Game.Match.Tutorials;

/// <summary>Helps when few are left, guards among them.</summary>
public sealed partial class PlayersLeftTutorialContextualTip : BaseTutorialContextualTip
{
    [Field] private int _playersLeft;

    protected override bool IsAvailable =>
        GameCore.MatchReferee is { PlayersCollection: var players } && players.AllInGamePlayers.Count + players.GuardsInGame.Count <= _playersLeft;
}
