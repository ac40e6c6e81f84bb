using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Players;

namespace Game.Match.Guards;

/// <summary>Controls the guard of the onboarding match, which does not move and fights everybody but other guards.</summary>
public sealed partial class OnboardingGuardBotController : PlayerBotController
{
    public override bool CanMove => false;

    public override bool IsAValidTarget(SceneObject player) => player.GetComponent<PlayerController>() is { IsGuard: false };

    protected override bool CheckUseSpecial() => false;

    protected override void UseSpecial()
    {
    }
}
