using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Moves a player's landing position towards the chosen place.</summary>
[CarriesOut(InputType.LandingPosition)]
public sealed class LandingPositionInputSystem : GameInputSystem<LandingPositionInput>
{
    /// <summary>During the last second before the match, choices are ignored.</summary>
    private const int LastTicks = GameConstants.TicksPerSecond;

    public override bool PreValidate(out NetworkErrorType error) =>
        base.PreValidate(out error) && GameCore.MatchReferee.Exists()
        && GameCore.MatchReferee.State == MatchState.Lobby && GameCore.MatchReferee.TicksToStartMatch > LastTicks;

    public override void ExecuteLogic()
    {
        if (IsServer && PlayerObject.GetComponent<LandingPositionPlayerController>() is { } marker)
            marker.UpdatePosition(Input.Position);
    }
}
