using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Players;

namespace Game.Match.Guards;

/// <summary>The guard of a player's very first match, who stands where he is and fights everybody but guards.</summary>
public sealed partial class OnboardingGuardBotController : PlayerBotController
{
    public override bool CanMove => false;

    public override bool IsAValidTarget(SceneObject player) => player.GetComponent<PlayerController>() is { IsGuard: false };

    protected override bool CheckUseSpecial() => false;

    protected override void UseSpecial()
    {
    }
}
