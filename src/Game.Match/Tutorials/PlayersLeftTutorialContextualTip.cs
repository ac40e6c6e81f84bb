using Game.Match.Simulation;

namespace Game.Match.Tutorials;

/// <summary>A tip for the moment when only few players and guards are left.</summary>
public sealed partial class PlayersLeftTutorialContextualTip : BaseTutorialContextualTip
{
    [Field] private int _playersLeft;

    protected override bool IsAvailable =>
        GameCore.MatchReferee is { PlayersCollection: var players } && players.AllInGamePlayers.Count + players.GuardsInGame.Count <= _playersLeft;
}
