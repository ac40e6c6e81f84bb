using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Engine.Sculpting;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Stickers;

namespace Game.Match.Players;

/// <summary>Draws a player: the animal with its effects, and the label above it.</summary>
public sealed partial class PlayerRenderer : BaseRenderer, IGameUpdateObserver
{
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>Seconds that a player must aim before the animal raises its weapon. Shorter aims are taps.</summary>
    private const double ShortestAim = 0.1;

    /// <summary>Seconds to wait for a special after its aim. If it has not begun by then, the server has refused it.</summary>
    private const float SecondsToBeginSpecial = 0.4f;

    private const float SecondsOfLastHit = 0.5f;
    private const float DashSeconds = 0.25f;
    private const int MediumHit = 100;
    private const int HeavyHit = 200;

    /// <summary>Distance in world units above which the path of a push is shown.</summary>
    private const float LongPushDistance = 1.2f;

    private static readonly TweenProperty<PlayerRenderer> OffsetProperty = new(
        static player => new Vector4(player.Offset, 0),
        static (player, value) => player.Offset = value.AsVector3());

    private readonly PlayerEffects _effects;
    private readonly PlayerOpacity _opacity;
    private FoliageWalker? _walker;
    private SceneObject? _ownCircle;
    private SceneObject? _allyCircle;
    private PlayerSide? _side;
    private SpecialProperties _specialProperties;
    private PooledParticleSystem? _muzzle;
    private Vector3? _lastHitDirection;
    private float _lastHitDirectionCounter;
    private double? _aimingSince;
    private bool _aimingEnabled;
    private Tween _endsAim;
    private bool _isPlayingMovement;

    public PlayerRenderer()
    {
        _effects = new PlayerEffects(this);
        _opacity = new PlayerOpacity(this, _effects);
        Label = new PlayerLabel(this);
        Status = new PlayerStatusLooks(this, _effects);
    }

    /// <summary>The label above the player.</summary>
    public PlayerLabel Label { get; }

    /// <summary>The effects of statuses, items and skills on the player.</summary>
    public PlayerStatusLooks Status { get; }

    public float Opacity => _opacity.Current;

    public bool IsOnWater { get; private set; }

    /// <summary>The animal; null until the player's profile is known.</summary>
    public CharacterRenderer? Character { get; private set; }

    /// <summary>The offset from the player's position at which the animal is drawn, for instance during a leap.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>The animal's height above the player's position, in world units.</summary>
    public float Altitude { get; set; }

    /// <summary>Whether the animal walks without dust.</summary>
    public bool DisableWalkEffect { get; set; }

    /// <summary>Raised with the name of each event in the animal's animation clips.</summary>
    public event Action<string>? OnAnimationEvent;

    /// <summary>Shows an animal on an object outside of a match. The caller must call <see cref="UpdateOutsideMatch"/> in each frame.</summary>
    public static PlayerRenderer Attach(SceneObject owner, Model model, CharacterObject? character = null)
    {
        var shown = Runtime.Current.Get<AssetDatabase>().Load<SceneObject>(nameof(PlayerRenderer))!.Instantiate(owner).GetComponent<PlayerRenderer>()!;
        shown.SetupCharacterRenderer(character, model);
        return shown;
    }

    public void UpdateOutsideMatch()
    {
        UpdateLoop();
        if (Character.Exists())
            Character.UpdateLoop();
    }

    /// <summary>Creates the player's animal.</summary>
    public void SetupCharacterRenderer(CharacterObject? character, Model model)
    {
        DestroyCharacterRenderer();
        var template = character.Exists() ? character.LoadRendererTemplate() : null;
        Character = CharacterRenderer.Create(model, template, SceneObject);
        Character.Setup(character, view: null, withSound: true, firstSoundDisabled: false);
        Character.StartSpecialSync = (effect, seconds) => Status.StartEffect(effect, seconds);
        if (Character.AnimationEventController.Exists())
            Character.AnimationEventController.OnAnimationEvent += HandleAnimationEvent;

        _walker = Character.AddComponent<FoliageWalker>();
        Character.Snap();
    }

    public void DestroyCharacterRenderer()
    {
        if (!Character.Exists())
            return;

        _effects.Release();
        if (Character.AnimationEventController.Exists())
            Character.AnimationEventController.OnAnimationEvent -= HandleAnimationEvent;

        Character.SceneObject.DestroyNow();
        Character = null;
    }

    public void UpdateLoop()
    {
        UpdateLastHit();
        _opacity.Update(force: false);
    }

    public void StartWalk()
    {
        if (_isPlayingMovement || !Character.Exists())
            return;

        // Without dust, the walk is started again in each frame, so that the dust returns as soon as it is allowed.
        _isPlayingMovement = !DisableWalkEffect;
        Character.StartWalk(!DisableWalkEffect);
    }

    public void StopWalk()
    {
        if (!_isPlayingMovement && !DisableWalkEffect)
            return;

        _isPlayingMovement = false;
        if (Character.Exists())
            Character.StopWalk(walkEffect: true);
    }

    /// <inheritdoc cref="PlayerOpacity.Set"/>
    public void SetOpacity(float opacity, bool force) => _opacity.Set(opacity, force);

    /// <summary>Hides the animal, for instance under water, or takes this back. Calls are counted: each caller that hides it must show it again.</summary>
    public void ForceHidePlayerRenderer(bool force) => _opacity.HideBody(force);

    /// <summary>Hides the label above the player, or takes this back. Calls are counted, too.</summary>
    public void ForceHideHudRenderer(bool force) => _opacity.HideLabel(force);

    public void SetXRay(bool status)
    {
        if (Character.Exists())
            Character.Look.SetXRay(status);
    }

    /// <summary>Hides the drawn player. The player itself stays in the match.</summary>
    public void HideRenderer() => SceneObject.SetActive(false);

    public void ShowRenderer()
    {
        SceneObject.SetActive(true);
        Label.SetPlayerUIVisible(true);
    }

    /// <summary>Sets the colours that show whether the player is an ally or an enemy of the viewer.</summary>
    /// <returns>Whether the colours have changed.</returns>
    public bool SetPlayerColors(PlayerSide side)
    {
        if (_side == side)
            return false;

        _side = side;
        SetLocalPlayer(side.IsHolder);
        Label.SetPlayerColors(side);
        if (Character.Exists())
            Character.SetPlayerColors(side);

        return true;
    }

    /// <summary>Marks the animal of the local player.</summary>
    public void SetLocalPlayer(bool isLocal)
    {
        if (_walker.Exists())
            _walker.IsOwn = isLocal;

        SwitchCircle(ref _ownCircle, "OwnCircle", isLocal);
    }

    public void ActivateTeamAllyCircleColor(bool activate) => SwitchCircle(ref _allyCircle, "AllyCircle", activate);

    /// <summary>Shows the state of a special that was already active when the client received the player.</summary>
    public void UpdateSpecialProperties(SpecialProperties properties)
    {
        _specialProperties = properties;
        if (Character.Exists())
            Character.UpdateSpecialProperties(properties);
    }

    public void SetIsOnWater(bool isOnWater)
    {
        IsOnWater = isOnWater;
        if (Character.Exists())
            Character.SetIsOnWater(isOnWater);
    }

    public void ChangeWeapon(InventorySlotType slotType, SceneObject? weapon, Texture? weaponTexture, bool forceCreate)
    {
        if (Character.Exists())
            Character.ChangeWeapon(slotType, weapon, weaponTexture, forceCreate);
    }

    /// <summary>Raises the weapon, unless the player only taps.</summary>
    public void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        if (!Character.Exists())
            return;

        var now = Runtime.Current.Time.Now;
        if (!_aimingEnabled && now - (_aimingSince ??= now) < ShortestAim)
            return;

        _endsAim.Kill(complete: true);
        (_aimingSince, _aimingEnabled) = (null, true);
        Character.ShowAimAnim(skillProfile, isCancelling);
    }

    /// <summary>Ends the pose of an aim. That of a special lasts until the special begins, or the animal would take up its weapon in between.</summary>
    /// <param name="skillProfile">The aimed skill; null when the aim was interrupted, for instance by a knock-down.</param>
    public void HideAimAnim(SkillProfile? skillProfile)
    {
        _endsAim.Kill(complete: true);
        _aimingSince = null;
        if (!_aimingEnabled)
            return;

        _aimingEnabled = false;
        if (!Character.Exists())
            return;

        if (skillProfile is { Category: SkillCategory.Special })
            _endsAim = Tween.After(SecondsToBeginSpecial, Character.HideAimAnim).For(Character);
        else
            Character.HideAimAnim();
    }

    /// <summary>Ends the pose of an aim at once, because the player has moved the stick back to its centre.</summary>
    public void CancelAimAnim()
    {
        _endsAim.Kill(complete: true);
        if (!_aimingEnabled && Character.Exists())
            Character.HideAimAnim();
    }

    /// <param name="muzzle">The flash at the weapon's muzzle; null for weapons without one.</param>
    public void ShowShootAnim(SceneObject? muzzle)
    {
        _endsAim.Kill(complete: true);
        _aimingEnabled = false;
        if (!Character.Exists())
            return;

        if (muzzle.Exists())
            Flash(muzzle.GetComponent<ParticleSystem>());

        // The player may have aimed the special meanwhile, and takes up the weapon to fire it.
        Character.HideAimAnim();
        Character.ShowShootAnim();
    }

    public void StartSpecialAnim(SpecialProperties properties)
    {
        switch (properties.Name)
        {
            case "MeleeAttack":
                ShowDash();
                break;
            case "Invisibility":
                Tween.After(properties.Duration, ShowDash).For(this);
                break;
            case "FlyDive":
                _effects.Start(EffectType.FlyDiveCharging);
                if (Character.Exists())
                    Character.ForceStopWaterEffect(trailOnly: true);
                break;
        }

        _specialProperties = properties;
        if (!Character.Exists())
            return;

        if (_endsAim.IsAlive)
        {
            _endsAim.Kill();
            Character.HideAimAnim();
        }

        Character.BeginSpecial(properties);
    }

    public void EndSpecialAnim(SpecialProperties properties)
    {
        _specialProperties = properties;
        if (properties.Name == "Invisibility")
            ShowDash();

        if (!Character.Exists())
            return;

        if (properties.Name == "FlyDive")
        {
            if (IsOnWater)
                _effects.Start(EffectType.WaterSplash);

            Character.ForceStartWaterEffect(trailOnly: true);
        }

        Character.EndSpecialAnim(properties);
    }

    /// <summary>Shows the strength and direction of a hit.</summary>
    public void StartHitAnimation(HitData hit)
    {
        if (hit.SkillSubCategory is SkillSubCategory.ClawGrab or SkillSubCategory.LowFlight)
            return;

        _lastHitDirection = hit.Direction;
        if (Character.Exists() && Character.Deflection is { } deflection)
        {
            _effects.PlayTowards(deflection, hit.Direction);
            return;
        }

        _effects.PlayTowards(hit.Damage > HeavyHit ? "HitBig" : hit.Damage > MediumHit ? "HitMedium" : "HitSmall", hit.Direction);
        if (_side?.IsHolder == true)
            _effects.PlayTowards("HitFrom", hit.Direction);
    }

    /// <summary>Shows the dust of a player who is pushed away, and the path of a long push.</summary>
    public void ShowPush(Vector3 force) =>
        _effects.PlayTowards(MovementForces.GetDistance(force.Length()) < LongPushDistance ? "SkidDust" : "Shove", force with { Y = 0 });

    /// <summary>Shows a hit of which clients only receive the kind.</summary>
    public void OnReceiveHitClient(HitClientData hit)
    {
        if (hit is { SkillCategory: SkillCategory.Special, SKillSubCategory: SkillSubCategory.FlyDive })
            _effects.Start(EffectType.FlyDiveHit);
    }

    public void ShowGroundAnim()
    {
        ResetAnimation();
        if (!Character.Exists())
            return;

        Character.ShowDizzyAnim();
        _effects.StartAt(EffectType.Dizzy, Character.DizzyStarsPosition);
    }

    public void ShowReviveAnim()
    {
        _effects.Stop(EffectType.Dizzy, StopBehavior.StopEmittingAndClear);
        if (!Character.Exists())
            return;

        Character.ShowReviveAnim();
        Character.UpdateSpecialProperties(_specialProperties);
    }

    public void ShowDeathAnim()
    {
        HideAimAnim(skillProfile: null);
        SwitchCircle(ref _ownCircle, "OwnCircle", isShown: false);
        Label.SetPlayerUIVisible(false);
        _effects.StopAll();
        if (!Character.Exists())
            return;

        if (GetComponentInChildren<StickerRenderer>() is { } sticker)
            sticker.Hide();

        Character.OnDeath();
        if (SceneObject.ActiveInHierarchy && Character.ShowDeathVfx)
            PlayDeath();
    }

    /// <summary>Shows the player again after a respawn.</summary>
    public void ShowRespawn()
    {
        Label.HideKillInfo();
        Label.SetKnockedDown(false);
        ShowRenderer();
        SetLocalPlayer(_side is { IsHolder: true });
        if (Character.Exists())
            Character.ResetState();

        _effects.Play("Respawn");
    }

    public void StartWinAnimation()
    {
        if (Character.Exists())
            Character.SetupWinAnimation();
    }

    public void ResetAnimation()
    {
        if (Character.Exists())
            Character.ResetAnimation();
    }

    public Tween TweenOffset(Vector3 to, float duration) => Tween.To(this, OffsetProperty, new Vector4(to, 0), duration);

    /// <summary>Resets the renderer for reuse by another player.</summary>
    public void ResetState()
    {
        Tween.Kill(this, complete: true);
        Tween.Kill(Transform, complete: true);
        Transform.LocalScale = Vector3.One;
        (Offset, Altitude, DisableWalkEffect) = (Vector3.Zero, 0, false);
        _opacity.Reset();
        Label.Reset();
        _side = null;
        ResetActions();
        Status.Reset();
        if (Character.Exists())
            Character.ResetState();

        StopWalk();
    }

    protected override void AwakeCallback() => Label.Create();

    protected override void OnEnable()
    {
        base.OnEnable();
        Label.Refresh();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Label.Refresh();
    }

    protected override void LateUpdate()
    {
        if (!Character.Exists())
            return;

        if (Transform.Parent.Exists())
            Transform.Rotation = Transform.Parent.Rotation;

        Character.Transform.Position = Transform.Position + Offset + Vector3.UnitY * Altitude;
        Label.Place(Character.LabelPosition);
    }

    protected override void OnDestroy()
    {
        DestroyCharacterRenderer();
        Label.DestroyAllUI();
        base.OnDestroy();
    }

    private void HandleAnimationEvent(string eventName) => OnAnimationEvent?.Invoke(eventName);

    /// <summary>Lets the player bend the grass, unless they are hidden.</summary>
    internal void SwayFoliage(bool isSeen)
    {
        if (_walker.Exists())
            _walker.Enabled = isSeen;
    }

    internal void PlayDeath() =>
        _effects.PlayTowards(Character!.ReplaceDeathVfxWithSmall ? "DeathSmallEffect" : "DeathEffect", _lastHitDirection ?? Vector3.UnitZ);

    internal void ShowDash()
    {
        if (_effects.IsPlaying(EffectType.Dash))
            return;

        _effects.Start(EffectType.Dash);
        Tween.After(DashSeconds, () => _effects.Stop(EffectType.Dash)).For(this);
    }

    private void Flash(ParticleSystem? effect)
    {
        if (!_muzzle.Exists())
            _muzzle = new SceneObject("Muzzle", SceneObject).AddComponent<PooledParticleSystem>();

        _muzzle.Template = effect;
        _muzzle.Transform.SetPose(Character!.FrontWeapon.Position, Character.Rotation);
        _muzzle.Play();
    }

    private void UpdateLastHit()
    {
        if (_lastHitDirection == null)
            return;

        _lastHitDirectionCounter += Runtime.Current.Time.Delta;
        if (_lastHitDirectionCounter < SecondsOfLastHit)
            return;

        (_lastHitDirection, _lastHitDirectionCounter) = (null, 0);
    }

    private void ResetActions()
    {
        (_lastHitDirection, _lastHitDirectionCounter) = (null, 0);
        (_aimingSince, _aimingEnabled) = (null, false);
        _specialProperties = default;
    }

    private void SwitchCircle(ref SceneObject? circle, string template, bool isShown)
    {
        if (isShown && !circle.Exists() && Assets.Load<SceneObject>(template) is { } found)
            circle = found.Instantiate(SceneObject);
        if (circle.Exists() && circle.ActiveSelf != isShown)
            circle.SetActive(isShown);
    }
}
