using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Rulesets;

namespace Game.Match.Tutorials;

/// <summary>Never ends the match itself: an onboarding match ends when its player has completed all lessons.</summary>
public sealed partial class OnboardingMatchBehaviour : GameMatchBehaviour
{
    private const int MillisecondsUntilRemoval = 4000;

    public override void ValidateFinishMatch()
    {
    }

    public override void Died(SceneObject player, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        ForgetInputs(player);
        Referee.RemovePlayer(player);
        Guard.Run(() => KillNotice.Tell(attacker, player));
        ServerSpawnController.UnSpawn(player, MillisecondsUntilRemoval);
    }

    public override void RequestRespawn(PlayerController player)
    {
    }
}
