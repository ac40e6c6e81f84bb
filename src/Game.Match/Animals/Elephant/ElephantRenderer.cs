/*
 * Draws the elephant from two sources: the state that the trunk controller holds, polled in each
 * update, and the calls that report the start and end of a special. Drinking and swelling come
 * from the polled state alone. The pull can come from either source, so ShowPull ignores a request
 * for the state that is already shown. A water shot hides the weapon for a moment and hands over
 * to a WaterGunRenderer, which flies the ball by itself.
 */
using System.Numerics;
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the elephant: it sucks in air, fills up with water until it is round, and fires the water.</summary>
public sealed partial class ElephantRenderer : CharacterRenderer
{
    [Dependency] private partial GameCore Core { get; }

    private const float SecondsToSwell = 0.45f;
    private const float SecondsWithoutWeapons = 0.6f;

    private static readonly AnimatorName Vacuum = "Vacuum";
    private static readonly AnimatorName WaterGrenade = "WaterGrenade";
    private static readonly AnimatorName Drinking = "Drinking";
    private static readonly AnimatorName Aiming = "Aiming";

    [Field] private float _scaleFactor = 1.25f;

    /// <summary>Effect of air that flows into the trunk.</summary>
    [Field] private PooledParticleSystem? _wind;

    [Field] private PooledParticleSystem? _gulps;

    private WaterGunController? _trunk;
    private Tween _swelling;
    private bool _isDrinking;
    private bool _isPulling;
    /// <summary>
    /// Last polled value of AirGunStarted, kept apart from _isPulling, which is what is shown. Just
    /// the changes of the polled value are passed on. If the value itself were passed on in each
    /// update, a pull shown early by ShowSpecialAnim would be ended at once while the flag is still
    /// false.
    /// </summary>
    private bool _wasPulling;
    private bool _isInflated;

    public override void UpdateLoop()
    {
        base.UpdateLoop();
        if (!_trunk.Exists())
            _trunk = GetComponentInParent<WaterGunController>();
        if (!_trunk.Exists())
            return;

        ShowDrinking(_trunk.IsDrinking);
        Inflate(_trunk.IsFull);

        // A client that sees the elephant only during the pull was not told of its start.
        if (_wasPulling == _trunk.AirGunStarted)
            return;

        _wasPulling = _trunk.AirGunStarted;
        ShowPull(_wasPulling);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name == nameof(SkillSubCategory.WaterGun))
        {
            IsAimingSpecial = false;
            WeaponObj.SetActive(false);
            PlayState(WaterGrenade, SpecialLayerIndex);
            Weapons.ShowWeaponObjectAnimated(SecondsWithoutWeapons);
            // The ball starts one unit above the elephant and a step in front of the model, and
            // lands at the position in the properties.
            DynamicSkinController.Dress<WaterGunRenderer>(_trunk.Exists() ? _trunk.SceneObject : SceneObject, Core.SceneObjectFactory)
                .Setup(Transform.Position + Vector3.UnitY + CharacterModel.Forward, properties.Position, properties.Duration, properties.Radius);
        }
        else
        {
            ShowPull(true);
        }
    }

    public override void EndSpecialAnim(SpecialProperties properties) => ShowPull(false);

    public override void ResetState()
    {
        base.ResetState();
        ShowPull(false);
        ShowDrinking(false);
        Inflate(false);
    }

    protected override void AimSpecial(bool isAiming)
    {
        SetBool(Aiming, isAiming);
        Weapons.EmptyHands(isAiming);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    private void ShowPull(bool isPulling)
    {
        // Without this check the second of the two sources would restart the animation and the
        // wind in the middle of a pull, and ResetState would set the end trigger although nothing
        // was pulled.
        if (_isPulling == isPulling)
            return;

        _isPulling = isPulling;
        WeaponObj.SetActive(!isPulling);
        if (isPulling)
        {
            IsAimingSpecial = false;
            ResetTrigger(EndSpecialTrigger);
            PlayState(Vacuum, SpecialLayerIndex);
            _wind.Begin();
        }
        else
        {
            SetTrigger(EndSpecialTrigger);
            _wind.End();
        }
    }

    private void ShowDrinking(bool isDrinking)
    {
        if (_isDrinking == isDrinking)
            return;

        _isDrinking = isDrinking;
        SetBool(Drinking, isDrinking);
        WeaponObj.SetActive(!isDrinking);
        if (isDrinking)
            _gulps.Begin();
        else
            _gulps.End();
    }

    private void Inflate(bool isInflated)
    {
        if (_isInflated == isInflated)
            return;

        _isInflated = isInflated;
        // The running tween is stopped first, because two tweens would otherwise write the same
        // scale. A shot during the swelling therefore shrinks the model from the size it has
        // reached.
        _swelling.Kill();
        _swelling = CharacterModel.TweenScale(isInflated ? new Vector3(_scaleFactor) : Vector3.One, SecondsToSwell).Ease(Ease.OutBack).For(CharacterModel);
    }
}
