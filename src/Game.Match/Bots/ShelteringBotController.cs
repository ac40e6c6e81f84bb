using Game.Match.Input;
using Game.Match.Inventory;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Plays an animal whose special protects it on the spot. The bot uses it against threats that it cannot beat.</summary>
public abstract partial class ShelteringBotController : PlayerBotController
{
    /// <summary>Distance to a knocked-down team member within which reviving is more important than protection, in world units.</summary>
    private const float ReviveDistance = 0.5f;

    protected abstract bool IsSheltered { get; }

    protected sealed override bool HoldsFire => IsSheltered;

    /// <remarks>The special does not protect from the closing zone, so the bot leaves the fire first.</remarks>
    protected sealed override bool CheckUseSpecial() => IsSheltered ? !IsThreatened() : Special.IsReady && BotSafety.IsInsideZone(Transform.Position) && IsThreatened();

    protected sealed override void UseSpecial()
    {
        if (IsSheltered)
            Send(new CancelSkillGameInput(InventorySlotType.Special));
        else
            Special.Press(Transform.Forward.ToVector2(), ticksWithoutAim: 0);
    }

    private bool IsThreatened() =>
        Special.IsTargetWithin(BotPacing.DangerDistance) && Rescue.DistanceToDownedTeammate >= ReviveDistance && (Hazards.CheckIfInDamageableRange() || !CanIWinThisBattle(Memory.Target));
}
