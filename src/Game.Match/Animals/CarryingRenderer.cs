using Engine.Animation;

namespace Game.Match.Animals;

/// <summary>An animal that lifts something above its head while it looks for a place to put it.</summary>
public abstract partial class CarryingRenderer : CharacterRenderer
{
    private static readonly AnimatorName ActiveAiming = "ActiveAiming";

    /// <summary>What it carries, in its arms.</summary>
    [Field] private SceneObject? _load;

    private bool _isCarrying;

    public override void ResetState()
    {
        base.ResetState();
        _isCarrying = false;
        Show(false);
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        Show(false);
    }

    protected override void AimSpecial(bool isAiming)
    {
        if (_isCarrying == isAiming)
            return;

        _isCarrying = isAiming;
        SetBool(ActiveAiming, isAiming);
        Show(isAiming);
        WeaponObj.SetActive(!isAiming);
    }

    private void Show(bool isCarrying)
    {
        if (_load.Exists())
            _load.SetActive(isCarrying);
    }
}
