using Game.Match.Inventory;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Explains why controls are locked while the player swims.</summary>
public sealed partial class WaterLesson : ControlLesson
{
    /// <summary>Seconds in the water before the lesson starts, so that it does not flash up at the bank.</summary>
    private const float SecondsToSwim = 0.25f;

    private SkillControl[] _controls = [];
    private SkillControl? _locked;
    private double _since;

    public override string Subject => "Water";

    public override bool IsReadyToShow
    {
        get
        {
            var (now, wasSwimming) = (Runtime.Current.Time.Now, _locked.Exists());
            _locked = Array.Find(_controls, static control => control.IsActiveAndEnabled && (control.Slot.IsWeapon() || control.Slot == InventorySlotType.Special) && control.RestsInWater);
            Control = _locked.Exists() ? _locked.GetComponent<SkillSlotView>() : null;
            _since = wasSwimming ? _since : now;
            return _locked.Exists() && now >= _since + SecondsToSwim;
        }
    }

    public override bool IsStillTrue => _locked.Exists() && _locked.RestsInWater;

    public override void Watch(GameplayView view) => _controls = [.. view.GetComponentsInChildren<SkillControl>(includeInactive: true)];
}
