/*
 * Animates the reindeer's special and counts the antler shots still under way in _shotHorns.
 * ShowSpecialAnim raises the count and hides the antlers, EndSpecialAnim lowers it, and the
 * antlers grow back once it reaches 0. ResetState restores full antlers at once.
 */
using System.Numerics;
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the reindeer: it lowers its head to shoot its antlers, which are missing until they have grown back.</summary>
public sealed partial class ReindeerRenderer : CharacterRenderer
{
    private const int MaxHorns = 2;
    private const float SecondsToTakeWeapon = 0.5f;
    private const float SecondsToGrow = 0.25f;

    private static readonly AnimatorName ActiveAiming = "Aiming";
    private static readonly AnimatorName ActiveStart = "ActiveStart";

    /// <summary>Glow of the nose while the reindeer is in the storm.</summary>
    [Field] private PooledParticleSystem? _nose;

    private Transform _horns = null!;
    private Tween _takesWeapon;
    private int _shotHorns;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        IsAimingSpecial = false;
        SetTrigger(ActiveStart);
        base.ShowSpecialAnim(properties);
        WeaponObj.SetActive(false);
        // The timer of an earlier shot must go first. With shots at 0 and 0.3 seconds it would
        // show the weapon at 0.5 instead of 0.8.
        _takesWeapon.Kill();
        _takesWeapon = Tween.After(SecondsToTakeWeapon, () => WeaponObj.SetActive(true)).For(Transform);
        if (_shotHorns == MaxHorns)
        {
            Log.Error($"{nameof(ReindeerRenderer)}::Number of horns shot greater than {MaxHorns}");
            return;
        }

        _shotHorns++;
        // Stops antlers that are still growing, which would otherwise grow on after being hidden.
        Tween.Kill(_horns);
        _horns.LocalScale = Vector3.Zero;
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        base.EndSpecialAnim(properties);
        // After two shots the first end leaves 1 and the antlers stay hidden; the second leaves 0
        // and they grow. The lower bound covers an end that arrives after ResetState.
        _shotHorns = Math.Max(0, _shotHorns - 1);
        if (_shotHorns == 0)
            _horns.TweenScale(1, SecondsToGrow).Ease(Ease.OutBack);
    }

    public override void ShowPassiveAnim(SpecialProperties properties) => _nose.Begin();

    public override void EndPassiveAnim(SpecialProperties properties) => _nose.End();

    public override void ResetState()
    {
        base.ResetState();
        _shotHorns = 0;
        Tween.Kill(_horns);
        _horns.LocalScale = Vector3.One;
        _nose.End();
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _horns = FindBone("Horns")!;
    }

    protected override void AimSpecial(bool isAiming)
    {
        ResetTrigger(ActiveStart);
        SetBool(ActiveAiming, isAiming);
        Weapons.EmptyHands(isAiming);
    }
}
