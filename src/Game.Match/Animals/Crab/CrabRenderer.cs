/*
 * Swaps the crab's own claw for a separate flying claw and arm while a grab lasts. ShowSpecialAnim
 * follows the grab by its Detail: 0 starts it, 2 ends it, and other values keep the claw out.
 * SetGrabbing makes the swap, and LateUpdate then places the flying parts between the hand bone
 * and the position from ClawGrabController. The sideways run and the aiming glint are separate
 * particle effects.
 */
using System.Numerics;
using Engine.Animation;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the crab: its left claw flies off on a long arm and returns.</summary>
public sealed partial class CrabRenderer : CharacterRenderer
{
    private const string Grab = "ClawGrab";
    private const string Strafe = "StrafeSpeed";
    private const string ClawBone = "HandL";
    private const int ClawIsBack = 2;

    private static readonly AnimatorName Aiming = "Aiming";

    [Field] private CameraShakeData? _camShake;

    /// <summary>Height of the flying claw in world units.</summary>
    [Field] private float _height = 0.6f;

    /// <summary>The flying claw, and its arm with a length of one world unit.</summary>
    [Field] private SceneObject? _claw;
    [Field] private SceneObject? _arm;
    [Field] private PooledParticleSystem? _strafing;

    /// <summary>Glint on the claw while the player aims it.</summary>
    [Field] private PooledParticleSystem? _glint;

    private ClawGrabController? _grab;
    private Transform? _ownClaw;
    private bool _isGrabbing;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Grab)
            return;

        IsAimingSpecial = false;
        // Only the first step starts the animation and shakes the camera; with Detail 1, the pose
        // that is already playing goes on.
        if (properties.Detail == 0)
        {
            Weapons.EmptyHands(true);
            ResetTrigger(EndSpecialTrigger);
            PlayState(SpecialParam, SpecialLayerIndex);
            if (properties.IsLocalPlayer && _camShake.Exists())
                _camShake.Play(Transform);
        }

        SetGrabbing(properties.Detail != ClawIsBack);
        if (properties.Detail != ClawIsBack)
            return;

        SetTrigger(EndSpecialTrigger);
        Weapons.EmptyHands(false);
    }

    public override void ShowPassiveAnim(SpecialProperties properties)
    {
        if (properties.Name == Strafe)
            _strafing.Begin();
    }

    public override void EndPassiveAnim(SpecialProperties properties)
    {
        if (properties.Name == Strafe)
            _strafing.End();
    }

    public override void ResetState()
    {
        base.ResetState();
        SetGrabbing(false);
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        // The bone has to be found before SetGrabbing, which gives it its full size.
        _ownClaw = FindBone(ClawBone);
        SetGrabbing(false);
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        if (!_isGrabbing)
            return;

        // The controller is looked up during the first grab and then kept, so later frames skip
        // the search.
        if (!_grab.Exists())
            _grab = GetComponentInParent<ClawGrabController>(includeInactive: true);

        // Only X and Z come from the controller. Y is replaced, so the claw flies at a constant
        // height.
        if (_grab.Exists() && _ownClaw.Exists())
            Stretch(_ownClaw.Position, _grab.ClawPosition with { Y = _height });
    }

    protected override void AimSpecial(bool isAiming)
    {
        SetBool(Aiming, isAiming);
        Weapons.EmptyHands(isAiming);
        if (isAiming)
            _glint.Begin();
        else
            _glint.End();
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    private void Stretch(Vector3 from, Vector3 to)
    {
        var way = to - from;
        // A way of almost no length has no usable direction, so the character's own rotation
        // stands in for it.
        var rotation = way.Length() > 0.01f ? Engine.Rotation.Look(way, Vector3.UnitY) : Transform.Rotation;
        if (_claw.Exists())
            _claw.Transform.SetPose(to, rotation);
        if (!_arm.Exists())
            return;

        _arm.Transform.SetPose(from, rotation);
        // The arm is one unit long, so its Z scale equals the distance: a way of (3, 0, 4) gives
        // 5. The minimum keeps the scale above zero.
        _arm.Transform.LocalScale = new Vector3(1, 1, MathF.Max(way.Length(), 0.01f));
    }

    private void SetGrabbing(bool isGrabbing)
    {
        _isGrabbing = isGrabbing;
        if (_claw.Exists())
            _claw.SetActive(isGrabbing);
        if (_arm.Exists())
            _arm.SetActive(isGrabbing);
        // The bone is shrunk to a hundredth and not switched off, as its position is still the
        // start of the arm.
        if (_ownClaw.Exists())
            _ownClaw.LocalScale = isGrabbing ? new Vector3(0.01f) : Vector3.One;
    }
}
