/*
 * Turns the phases that ChargedHornController raises through ChargedHornVisualAction into
 * animation, particles and camera shake. StartCallback subscribes Show and OnDestroy unsubscribes
 * it. PreDash and Dash take the weapon away and None gives it back. WallHit starts LeaveImpact,
 * which detaches the impact effect from the rhino and reattaches it later.
 */
using Engine.Animation;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the rhino: it paws the ground, charges with its horn down, and is dazed when it hits a wall.</summary>
public sealed partial class RhinoRenderer : CharacterRenderer
{
    private const float SecondsDazed = 0.5f;
    /// <summary>
    /// Counted from the impact, so it includes SecondsDazed and must not be smaller.
    /// </summary>
    private const float SecondsToImpactEnd = 2;

    private static readonly AnimatorName ActiveHit = "ActiveHit";
    private static readonly AnimatorName ActiveCancel = "ActiveCancel";

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _dash;
    [Field] private PooledParticleSystem? _impact;
    [Field] private PooledParticleSystem? _shield;

    private ChargedHornController? _horn;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        // The charge reports each of its phases through ChargedHornVisualAction instead.
    }

    public override void ShowPassiveAnim(SpecialProperties properties) => _shield.Begin();

    protected override void StartCallback()
    {
        base.StartCallback();
        _horn = GetComponentInParent<ChargedHornController>(includeInactive: true);
        if (_horn.Exists())
            _horn.ChargedHornVisualAction += Show;
    }

    /// <summary>
    /// While LeaveImpact has it detached, the impact effect is no child of the rhino and would
    /// outlive it, so it is destroyed separately.
    /// </summary>
    protected override void OnDestroy()
    {
        if (_horn.Exists())
            _horn.ChargedHornVisualAction -= Show;

        // It may just lie at a wall.
        if (_impact.Exists())
            _impact.SceneObject.Destroy();

        base.OnDestroy();
    }

    private void Show(ChargedHornStates state)
    {
        switch (state)
        {
            case ChargedHornStates.None:
                _dash.End();
                WeaponObj.SetActive(true);
                SetTrigger(ActiveCancel);
                break;
            case ChargedHornStates.PreDash:
                ResetTriggers();
                WeaponObj.SetActive(false);
                PlayState(SpecialParam, SpecialLayerIndex);
                break;
            case ChargedHornStates.Dash:
                ResetTriggers();
                WeaponObj.SetActive(false);
                PlayState(SpecialIdleParam, SpecialLayerIndex);
                _dash.Begin();
                break;
            case ChargedHornStates.PlayerHit:
                // A hit does not end the charge, so the weapon and the dash effect stay as they
                // are.
                Shake();
                SetTrigger(ActiveHit);
                break;
            case ChargedHornStates.WallHit:
                Shake();
                _dash.End();
                PlayState(EndSpecialParam, SpecialLayerIndex);
                StartRoutine(LeaveImpact());
                break;
        }
    }

    /// <summary>
    /// A trigger still pending from an earlier charge could otherwise cut the newly played state
    /// short.
    /// </summary>
    private void ResetTriggers()
    {
        ResetTrigger(ActiveCancel);
        ResetTrigger(ActiveHit);
        ResetTrigger(EndSpecialTrigger);
    }

    private void Shake()
    {
        // The camera shakes only for a rhino that is being watched, not for each one in the match.
        if (_camShake.Exists() && GetComponentInParent<PlayerRendererController>(includeInactive: true) is { IsWatched: true })
            _camShake.Play(Transform);
    }

    /// <summary>Plays the impact effect, which stays at the wall while the rhino moves on.</summary>
    private IEnumerable<Wait> LeaveImpact()
    {
        WeaponObj.SetActive(false);
        if (!_impact.Exists())
            yield break;

        // Parent and local position must be read before the effect is detached, as they are needed
        // to put it back.
        var (parent, place) = (_impact.Transform.Parent, _impact.Transform.LocalPosition);
        _impact.Play();
        _impact.Transform.SetParent(null, keepWorldPose: true);
        yield return Wait.Seconds(SecondsDazed);
        WeaponObj.SetActive(true);
        // Waits the remaining 1.5 seconds, so the effect returns to the rhino 2 seconds after the
        // impact.
        yield return Wait.Seconds(SecondsToImpactEnd - SecondsDazed);
        _impact.Transform.SetParent(parent, keepWorldPose: false);
        _impact.Transform.LocalPosition = place;
    }
}
