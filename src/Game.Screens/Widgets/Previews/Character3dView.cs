using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Skills;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>The animation of an animal in a preview.</summary>
public enum PreviewPose
{
    /// <summary>The animal greets from time to time.</summary>
    Store,

    Win,

    /// <summary>The pose for a player who is out of the match.</summary>
    Death,
}

/// <summary>Shows an animal as a living model. Players can turn it with a finger.</summary>
public sealed partial class Character3dView : UiBehaviour, IBeginDragHandler, IDragHandler, IEndDragHandler, IPointerClickHandler, IArrives
{
    [Dependency] private static partial AudioSystem Audio { get; }

    private const float DegreesPerUnit = 0.35f;
    private const float StepsPerSecond = 60;
    private const float StandingHeight = 2;

    /// <summary>Height by which an animal's head rises above its usual place during a leap, in world units. Animals with long legs leap highest.</summary>
    private const float LeapHeight = 0.6f;

    /// <summary>The colour that darkens a model in the world behind the screen. Others are darkened through their picture.</summary>
    private static readonly Color Shade = new(0, 0, 0, 0.45f);

    [Part] private RawImage _picture = null!;
    [Part] private Image? _flat;
    [Part] private SceneObject? _shadow;

    /// <summary>Elements that follow the animal's head, face and feet.</summary>
    [Part] private RectTransform? _stickerPosition;
    [Part] private RectTransform? _facePosition;
    [Part] private RectTransform? _pedestalPosition;

    /// <summary>The share of the turning speed that is left after a sixtieth of a second.</summary>
    [Field] private float _rotationDrag = 0.8f;

    [Field] private float _cameraAngleX = 168;
    [Field] private Color _disabledColor = new(0.55f, 0.55f, 0.65f);

    private readonly SpinQueue _dragQueue = new();
    private IPreviewStage? _stage;
    private CanvasView? _view;
    private CharacterRenderer? _animal;
    private float _charRotation;
    private float _spin;
    private bool _isDragging;

    /// <summary>
    /// Whether the animation has been applied. Before that, the model would stand stiffly with its back to the player, and is invisible.
    /// </summary>
    private bool _hasPose;

    /// <summary>The frame in which the previous animal was removed. It is still drawn in that frame, so that its place does not flicker.</summary>
    private int _lastFrame = -1;

    /// <summary>The animal with its skin.</summary>
    [Bind] public partial CharacterObject? Character { get; set; }

    /// <summary>The number of another skin to show; below 0 for the animal's own.</summary>
    [Bind] public partial int Skin { get; set; } = -1;

    /// <summary>Darkens the animal, because it is locked or another one is selected.</summary>
    [Bind] public partial bool IsLocked { get; set; }

    /// <summary>Shows a flat picture instead of the model.</summary>
    [Bind] public partial bool IsFlat { get; set; }

    [Bind] public partial bool IsGray { get; set; }

    /// <summary>The weapon in the animal's hands; null for none.</summary>
    [Bind] public partial SkillObject? Weapon { get; set; }

    [Bind] public partial PreviewPose Pose { get; set; }

    /// <summary>Plays the sounds of the animations.</summary>
    [Field] public bool WithSound { get; set; }

    /// <summary>Skips the sound of the first greeting, or that of the victory pose.</summary>
    [Field] public bool DisableFirstSound { get; set; }

    /// <summary>Whether the animal takes taps. Otherwise they reach the elements behind it.</summary>
    [Field] public partial bool Interactable { get; set; } = true;

    [Field] public partial bool RotationEnabled { get; set; } = true;
    [Field] public ObjectEvent OnClick { get; private set; } = new();

    public bool HasArrived => !_animal.Exists() || _hasPose;

    /// <summary>Shows an animal. If it already shows, it only greets again.</summary>
    public void Setup(CharacterObject character, bool isFlat = false)
    {
        if (Character == character && IsFlat == isFlat && _animal.Exists())
            ResetCharStoreAnimation();

        (Character, IsFlat) = (character, isFlat);
    }

    public void ResetCharStoreAnimation()
    {
        if (_animal.Exists() && Pose == PreviewPose.Store)
            _animal.ForcePlayCharStore();
    }

    /// <summary>Removes the model.</summary>
    public void Clean()
    {
        if (_animal.Exists())
        {
            if (_hasPose)
                _lastFrame = Runtime.Current.Time.FrameCount;

            _animal.ForceStopLobbySounds();
            _animal.SceneObject.Destroy();
        }

        _animal = null;
    }

    public void OnBeginDrag(PointerEvent pointer) => _isDragging = true;

    public void OnDrag(PointerEvent pointer)
    {
        _dragQueue.Add(pointer.Delta);
        _charRotation -= pointer.Delta.X;
    }

    public void OnEndDrag(PointerEvent pointer) => (_isDragging, _spin) = (false, _dragQueue.TakeSpeed().X / StepsPerSecond);

    /// <remarks>The release at the end of a drag is a click, too, if it happens over the element.</remarks>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsDragging)
            return;

        _spin = 0;
        ResetCharStoreAnimation();
        OnClick.Invoke();
    }

    protected override void OnEnable()
    {
        _view = GetComponentInParent<CanvasView>();
        OnInteractableChanged();
        Show();
    }

    protected override void OnDisable()
    {
        Clean();
        _stage?.Close();
    }

    protected override void OnDestroy() => _stage?.Destroy();

    protected override void Update()
    {
        if (!_animal.Exists())
            return;

        if (!_hasPose)
        {
            _hasPose = true;
            _animal.Look.SetConcealment(1);
            Tint();
        }

        // Behind another screen, the animal moves on, but its greetings are not heard.
        _animal.SetLobbySoundStatus(!_view.Exists() || !_view.IsCovered);
        if (RotationEnabled)
            _animal.Transform.LocalEulerAngles = new Vector3(0, _cameraAngleX + _charRotation * DegreesPerUnit, 0);

        if (_isDragging)
            return;

        var left = MathF.Pow(_rotationDrag, Runtime.Current.Time.UnscaledDelta * StepsPerSecond);
        _charRotation -= _spin * (1 - left) / (1 - _rotationDrag);
        _spin *= left;
    }

    /// <summary>Updates the camera when the layout has changed the element's size.</summary>
    protected override void LateUpdate()
    {
        if (_animal.Exists() && !_stage!.Fits)
            Film();
    }

    partial void OnInteractableChanged()
    {
        if (TryGetComponent<Graphic>(out var area))
            area.RaycastTarget = Interactable;
    }

    partial void OnCharacterChanged() => Show();
    partial void OnSkinChanged() => Show();
    partial void OnIsFlatChanged() => Show();
    partial void OnPoseChanged() => Show();
    partial void OnWeaponChanged() => Show();
    partial void OnIsLockedChanged() => Tint();
    partial void OnIsGrayChanged() => Tint();

    private CharacterObjectSkin? ShownSkin =>
        Character.Exists() ? Array.Find(Character.Skins, skin => skin.Id == Skin) ?? Character.Skin : null;

    private void Show()
    {
        if (!IsActiveAndEnabled)
            return;

        Clean();
        var skin = ShownSkin;
        var hasModel = !IsFlat && skin != null && skin.Model.Exists();
        _stage ??= GetComponentInParent<IPreviewWorld>()?.GetStage(this) ?? new PreviewStage(_picture);
        _picture.SceneObject.SetActive(hasModel && _stage.HasPicture);
        if (_shadow.Exists())
            _shadow.SetActive(skin != null && _stage.HasPicture);
        if (_flat.Exists())
        {
            _flat.Sprite = skin?.CharPhotoCentered;
            _flat.SceneObject.SetActive(_flat.Sprite.Exists() && !hasModel);
        }

        if (hasModel)
            Place(skin!.Model!);
        else
            _stage.Close();

        Tint();
    }

    private void Place(Model model)
    {
        _animal = CharacterRenderer.Create(model, Character!.LoadRendererTemplate(ShownSkin), _stage!.Open());
        _animal.Setup(Character, SceneObject, WithSound && (Pose == PreviewPose.Store || !DisableFirstSound), DisableFirstSound);
        if (_stage.HasPicture)
            Audio.IgnorePlace(_animal.SceneObject);

        if (Weapon.Exists())
            _animal.Shoulder(Weapon);

        (_charRotation, _spin, _hasPose) = (0, 0, false);
        Film();
        if (Pose == PreviewPose.Store)
            _animal.PlayCharStore(DisableFirstSound);
        else if (Pose == PreviewPose.Win)
            _animal.SetupWinAnimation();
        else
            _animal.SetupDeathViewAnimation();

        _animal.Look.SetConcealment(0);
    }

    private void Film()
    {
        var height = ShownSkin!.Model!.Mesh.Bounds.Max.Y;
        _stage!.Film(_stage.HasPicture ? MathF.Max(StandingHeight, height + (Pose == PreviewPose.Store ? 0 : LeapHeight)) : height);
        _stage.Mark(_stickerPosition, _animal!.StickerUITransform);
        _stage.Mark(_facePosition, _animal.FaceUITransform);
        _stage.Mark(_pedestalPosition, _animal.Transform);
    }

    private void Tint()
    {
        var color = IsLocked ? _disabledColor : Color.White;
        _picture.Color = _hasPose || _lastFrame == Runtime.Current.Time.FrameCount ? color : Color.Clear;
        if (_flat.Exists())
            _flat.Color = color;
        if (!_animal.Exists())
            return;

        _animal.Look.SetGrayScale(IsGray);
        if (!_stage!.HasPicture)
            _animal.Look.SetMaterialColor(IsLocked ? Shade : Color.Clear);
    }
}
