/*
 * Shows the leap in two halves: ShowSpecialAnim hides the weapons and fits the clip to the leap,
 * and EndSpecialAnim plays the landing and brings the weapons back. Both ignore specials with
 * another name.
 */
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the gorilla: it leaps with raised fists, and the ground shakes when it lands.</summary>
public partial class GorillaRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapon = 0.5f;
    private const float SecondsOfClip = 0.7f;

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _jumpAttackStart;
    [Field] private PooledParticleSystem? _jumpAttackFinish;

    /// <summary>Effect of a landing on water.</summary>
    [Field] private PooledParticleSystem? _waterFinish;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != JumpAttackController.Special)
            return;

        WeaponObj.SetActive(false);
        _jumpAttackStart.Begin();
        // An end trigger left over from an earlier leap would otherwise cut this one short.
        ResetTrigger(EndSpecialTrigger);
        // Stretches the clip over the leap: 0.7 seconds of clip in a leap of 1.4 seconds play at
        // 0.5. A duration of 0 would divide by zero, so it plays at normal speed.
        SetFloat(SpecialMultiplierParam, properties.Duration > 0 ? SecondsOfClip / properties.Duration : 1);
        base.ShowSpecialAnim(properties);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != JumpAttackController.Special)
            return;

        SetTrigger(EndSpecialTrigger);
        (IsOnWater ? _waterFinish : _jumpAttackFinish).Begin();
        Weapons.ShowWeaponObjectAnimated(SecondsToTakeWeapon);
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);
    }
}
