using System.Numerics;
using Engine.Sculpting;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Players;

/// <summary>The visible body of a player: his animal with all that comes over it, and what is written above it.</summary>
public sealed partial class PlayerRenderer : BaseRenderer, IGameUpdateObserver
{
    [Dependency] private partial AssetDatabase Assets { get; }

    private static readonly TweenProperty<PlayerRenderer> OffsetProperty = new(
        static player => new Vector4(player.Offset, 0),
        static (player, value) => player.Offset = value.AsVector3());

    private readonly PlayerEffects _effects;
    private FoliageWalker? _walker;
    private bool _isPlayingMovement;

    public PlayerRenderer() => _effects = new PlayerEffects(this);

    /// <summary>The animal, once it is known which.</summary>
    public CharacterRenderer? Character { get; private set; }

    /// <summary>How far the animal is away from its player, as in a leap that nobody else takes part in.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>How high above its player the animal is.</summary>
    public float Altitude { get; set; }

    /// <summary>Walks without dust.</summary>
    public bool DisableWalkEffect { get; set; }

    /// <summary>Raised with the name of everything that the animal's clips call out.</summary>
    public event Action<string>? OnAnimationEvent;

    /// <summary>Shows an animal on an object that belongs to no match. Call <see cref="UpdateOutsideMatch"/> each frame.</summary>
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

    /// <summary>Gives the player an animal.</summary>
    public void SetupCharacterRenderer(CharacterObject? character, Model model)
    {
        DestroyCharacterRenderer();
        var template = character.Exists() ? character.LoadRendererTemplate() : null;
        Character = CharacterRenderer.Create(model, template, SceneObject);
        Character.Setup(character, view: null, withSound: true, firstSoundDisabled: false);
        Character.StartSpecialSync = OnSpecialSync;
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
        UpdateOpacity(force: false);
    }

    public void StartWalk()
    {
        if (_isPlayingMovement || !Character.Exists())
            return;

        // Who walks without dust begins anew each time, so that the dust comes back with its permission.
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

    public Tween TweenOffset(Vector3 to, float duration) => Tween.To(this, OffsetProperty, new Vector4(to, 0), duration);

    /// <summary>Makes the renderer ready for another player.</summary>
    public void ResetState()
    {
        Tween.Kill(this, complete: true);
        Tween.Kill(Transform, complete: true);
        Transform.LocalScale = Vector3.One;
        (Offset, Altitude, DisableWalkEffect) = (Vector3.Zero, 0, false);
        ResetOpacity();
        ResetUI();
        ResetActions();
        ResetEffects();
        if (Character.Exists())
            Character.ResetState();

        StopWalk();
    }

    protected override void AwakeCallback() => CreateUI();

    protected override void OnEnable()
    {
        base.OnEnable();
        ShowUI();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ShowUI();
    }

    protected override void LateUpdate()
    {
        if (!Character.Exists())
            return;

        if (Transform.Parent.Exists())
            Transform.Rotation = Transform.Parent.Rotation;

        Character.Transform.Position = Transform.Position + Offset + Vector3.UnitY * Altitude;
        PlaceUI();
    }

    protected override void OnDestroy()
    {
        DestroyCharacterRenderer();
        DestroyAllUI();
        base.OnDestroy();
    }

    private void HandleAnimationEvent(string eventName) => OnAnimationEvent?.Invoke(eventName);
}
