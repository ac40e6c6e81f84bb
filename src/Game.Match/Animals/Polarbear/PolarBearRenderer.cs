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

    public override void UpdateLoop()
    {
        base.UpdateLoop();
        if (IsAimingSpecial)
            SetInteger(WeaponParam, SnowballPose);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        IsAimingSpecial = false;
        Weapons.EmptyHands(true);
        PlayState(SpecialParam, ShootingLayerIndex, time: 0);
        Weapons.FillHands(SecondsToThrow);
    }

    public override void ShowDizzyAnim()
    {
        base.ShowDizzyAnim();
        IsAimingSpecial = false;
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _snowBall.SetActive(false);
    }

    protected override void AimSpecial(bool isAiming)
    {
        _snowBall.SetActive(isAiming);
        if (isAiming)
            Weapons.EmptyHands(true);
        else
            Weapons.FillHands(SecondsToTakeWeapons);
    }
}
