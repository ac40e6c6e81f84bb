/*
 * Makes an enemy guard follow the wearer, in timed stages within Act. The guard is set up to
 * follow at once, shows the badge's sticker after a first wait, and is unlocked after a second
 * one. Other enemies are left alone.
 */
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Guards;
using Game.Match.Input;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Items;

/// <summary>Wins over the guards near its wearer.</summary>
[ItemAttr(Reach, BonusSpeed, Cooldown)]
public sealed partial class ItemGuardBadgeController : StickerItemController
{
    private const string Reach = "guard_charm_radius";
    private const string BonusSpeed = "guard_charm_bonus_speed";
    private const string Cooldown = "guard_charm_cooldown";
    private const short SalutesMilliseconds = 1500;
    private const float SecondsToConvert = 2;

    public override string Sticker => "guard_badge";

    protected override EffectType Effect => EffectType.GuardBadge;

    protected override float Radius => Get(Reach);

    protected override int CooldownTicks => GetTicks(Cooldown);

    protected override IEnumerator<Wait> Act(PlayerController enemy)
    {
        if (!enemy.IsGuard || enemy.GetComponent<GuardBotController>() is not { } mind)
            yield break;

        // A guard that already has a following controller as its mind keeps it. Otherwise the
        // previous mind is stored in the new follower, which would else have no record of it.
        if (mind is not GuardFollowBotController follower)
        {
            follower = enemy.SceneObject.GetOrAddComponent<GuardFollowBotController>();
            follower.DefaultGuardBotController = mind;
        }

        follower.TrySetupForGuardFollow(SceneObject, Get(BonusSpeed));
        GameCore.MatchReferee!.ValidateFinishMatch();
        yield return Wait.Seconds(SecondsToShow);
        // The guard can disappear during the wait, so it is checked again before its components
        // are used.
        if (!enemy.Exists())
            yield break;

        enemy.GetComponent<GameInputController>()!.AddInput(new StickerGameInput(Sticker, SalutesMilliseconds), sendToServer: true, serverValidation: false);
        // The wait outlasts the sticker's 1500 milliseconds by half a second, so the unlocking
        // comes after the salute.
        yield return Wait.Seconds(SecondsToConvert);
        if (follower.Exists())
            follower.UnlockGuard();
    }
}
