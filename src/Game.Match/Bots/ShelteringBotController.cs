using Game.Match.Input;
using Game.Match.Inventory;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Plays an animal that can sit out, on the spot, whatever it cannot win against.</summary>
public abstract partial class ShelteringBotController : PlayerBotController
{
    /// <summary>Nearer than this, a member of its team needs the bot more than its own skin.</summary>
    private const float Beside = 0.5f;

    protected abstract bool IsSheltered { get; }

    protected sealed override bool HoldsFire => IsSheltered;

    protected sealed override bool CheckUseSpecial() => IsSheltered ? !IsThreatened() : Special.IsReady && IsThreatened();

    protected sealed override void UseSpecial()
    {
        if (IsSheltered)
            Send(new CancelSkillGameInput(InventorySlotType.Special));
        else
            Special.Press(Transform.Forward.ToVector2(), ticksWithoutAim: 0);
    }

    private bool IsThreatened() =>
        Memory.Target.Exists() && Rescue.DistanceToDownedTeammate >= Beside && (Hazards.CheckIfInDamageableRange() || !CanIWinThisBattle(Memory.Target));
}
