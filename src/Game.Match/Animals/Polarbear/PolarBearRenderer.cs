using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the polar bear: it lifts a snowball over its head and throws it.</summary>
public sealed partial class PolarBearRenderer : CharacterRenderer
{
    /// <summary>Value of the animator's weapon parameter for the pose with the snowball.</summary>
    private const int SnowballPose = 4;

    private const float SecondsToTakeWeapons = 0.2f;
    private const float SecondsToThrow = 0.5f;

    /// <summary>Snowball that the polar bear holds while it aims.</summary>
    [Field] private SceneObject _snowBall = null!;

    private bool _holdsSnowBall;

    public override void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        base.ShowAimAnim(skillProfile, isCancelling);
        if (skillProfile is { SubCategory: SkillSubCategory.AbilitySystemSpecial })
            Hold(true);
    }

    public override void HideAimAnim(SkillProfile? skillProfile)
    {
        base.HideAimAnim(skillProfile);
        Drop();
    }

    public override void CancelAimAnim(SkillProfile? skillProfile)
    {
        base.CancelAimAnim(skillProfile);
        Drop();
    }

    public override void UpdateLoop()
    {
        base.UpdateLoop();
        if (_holdsSnowBall)
            SetInteger(WeaponParam, SnowballPose);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        Hold(false);
        PlayState(SpecialParam, ShootingLayerIndex, time: 0);
        Weapons.FillHands(SecondsToThrow);
    }

    public override void ShowDizzyAnim()
    {
        base.ShowDizzyAnim();
        Drop();
    }

    public override void ResetState()
    {
        base.ResetState();
        _holdsSnowBall = false;
        _snowBall.SetActive(false);
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _snowBall.SetActive(false);
    }

    private void Hold(bool holds)
    {
        _holdsSnowBall = holds;
        _snowBall.SetActive(holds);
        Weapons.EmptyHands(true);
    }

    private void Drop()
    {
        if (!_holdsSnowBall)
            return;

        Hold(false);
        Weapons.FillHands(SecondsToTakeWeapons);
    }
}
