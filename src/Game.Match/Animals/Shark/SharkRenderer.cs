/*
 * Plays the dash from ShowSpecialAnim until End, which starts the bite effect and brings the
 * weapons back. End is reached either through EndSpecialAnim or, if no such call comes, through a
 * timer. The _isDashing flag makes sure that only the first of the two counts.
 */
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the shark: it shoots ahead and bites.</summary>
public sealed partial class SharkRenderer : CharacterRenderer
{
    /// <summary>
    /// Seconds after which the dash animation ends by itself.
    /// </summary>
    private const float LongestDash = 1.2f;
    private const float SecondsToTakeWeapons = 0.8f;

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _wake;
    [Field] private PooledParticleSystem? _bite;

    private Routine _end;
    private bool _isDashing;

    /// <summary>The shark's first weapon is a bite as well.</summary>
    public override void OnStartMeleeAttack() => PlayState(FirstWeaponParam, ShootingLayerIndex);

    /// <summary>
    /// Left empty so that the base class's handling does not run after a bite.
    /// </summary>
    public override void OnFinishMeleeAttack()
    {
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        // A repeated start during a dash is ignored; it would otherwise start a second timer.
        if (_isDashing || properties.Name != DashLifeStealController.Special)
            return;

        _isDashing = true;
        Weapons.ForceHideAllWeapons();
        ResetTrigger(EndSpecialTrigger);
        PlayState(SpecialParam, SpecialLayerIndex);
        _wake.Begin();
        _end = StartRoutine(EndLater());
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        // A stop that arrives after the timer has ended the dash is ignored, so the bite is not
        // shown twice.
        if (!_isDashing || properties.Name != DashLifeStealController.Special)
            return;

        // If it kept running, the timer could cut the next dash short.
        _end.Stop();
        End();
    }

    public override void ResetState()
    {
        base.ResetState();
        // A flag left set would make ShowSpecialAnim ignore the next dash.
        _isDashing = false;
    }

    private IEnumerable<Wait> EndLater()
    {
        yield return Wait.Seconds(LongestDash);
        End();
    }

    private void End()
    {
        _isDashing = false;
        SetTrigger(EndSpecialTrigger);
        _wake.End();
        _bite.Begin();
        StartRoutine(Weapons.WaitAndShowAllWeapons(SecondsToTakeWeapons));
    }
}
