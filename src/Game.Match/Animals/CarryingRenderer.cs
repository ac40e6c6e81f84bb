using Engine.Animation;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>An animal that lifts something above its head while it looks for a place to put it.</summary>
public abstract partial class CarryingRenderer : CharacterRenderer
{
    private static readonly AnimatorName ActiveAiming = "ActiveAiming";

    /// <summary>What it carries, in its arms.</summary>
    [Field] private SceneObject? _load;

    private bool _isCarrying;

    public override void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        base.ShowAimAnim(skillProfile, isCancelling);
        if (skillProfile is { Category: SkillCategory.Special })
            Carry(!isCancelling);
    }

    public override void CancelAimAnim(SkillProfile? skillProfile)
    {
        base.CancelAimAnim(skillProfile);
        Carry(false);
    }

    public override void HideAimAnim(SkillProfile? skillProfile)
    {
        base.HideAimAnim(skillProfile);
        Carry(false);
    }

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

    protected void Carry(bool isCarrying)
    {
        if (_isCarrying == isCarrying)
            return;

        _isCarrying = isCarrying;
        SetBool(ActiveAiming, isCarrying);
        Show(isCarrying);
        WeaponObj.SetActive(!isCarrying);
    }

    private void Show(bool isCarrying)
    {
        if (_load.Exists())
            _load.SetActive(isCarrying);
    }
}
