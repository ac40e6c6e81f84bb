/*
 * Films an animal's model with a camera of its own into a borrowed texture, which a picture
 * element displays. Enabling the element or changing what it shows leads to Show, which clears the
 * old model and then either places a new one or falls back to the flat picture. Place builds the
 * rig on first use, and Film borrows the texture and sets the camera's distance. Update turns the
 * model by drag and leftover spin, and LateUpdate films again when the size changes. Disabling
 * returns the texture, but the rig is kept until the element is destroyed.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;
using Engine.Ui;
using Game.Match.Animals;

namespace Game.Screens.Previews;

/// <summary>What an animal does in a preview.</summary>
public enum PreviewPose
{
    /// <summary>Greets every now and again.</summary>
    Store,

    Win,

    /// <summary>As its player sees it when he is out.</summary>
    Death,
}

/// <summary>Shows an animal as a living model in the middle of a screen; players turn it with a finger.</summary>
public sealed partial class Character3dView : UiBehaviour, IBeginDragHandler, IDragHandler, IEndDragHandler, IPointerDownHandler, IPointerUpHandler
{
    [Dependency] private static partial PreviewRigs Rigs { get; }
    [Dependency] private static partial Screen Screen { get; }

    /// <summary>
    /// Upper limit, in pixels, for the longer side of the texture.
    /// </summary>
    private const int LargestTexture = 1024;
    /// <summary>
    /// Turns drag distance into rotation: 100 units of drag turn the animal by 35 degrees.
    /// </summary>
    private const float DegreesPerUnit = 0.35f;
    private const float FieldOfView = 16;
    private const float Pitch = 8;

    /// <summary>How much taller than a standing animal the picture is: room for ears, jumps and raised arms.</summary>
    private const float Headroom = 1.12f;
    /// <summary>
    /// Least height that the camera frames, so that small animals look small instead of filling the
    /// picture.
    /// </summary>
    private const float StandingHeight = 2;

    [Part] private RawImage _picture = null!;
    [Part] private Image? _flat;
    [Part] private SceneObject? _shadow;

    /// <summary>Where things stand that belong to the animal's head, its face and its feet, wherever those are.</summary>
    [Part] private RectTransform? _stickerPosition;
    [Part] private RectTransform? _facePosition;
    [Part] private RectTransform? _pedestalPosition;
    /// <summary>
    /// Share of the spin that is left after each Update. A spin of 10 goes on as 8, then 6.4, and
    /// adds up to about 50 units, or 17.5 degrees.
    /// </summary>
    [Field] private float _rotationDrag = 0.8f;
    /// <summary>
    /// Despite its name, this turns the animal about its vertical axis; it is the angle at which an
    /// undragged animal stands.
    /// </summary>
    [Field] private float _cameraAngleX = 168;
    [Field] private Color _disabledColor = new(0.55f, 0.55f, 0.65f);

    private readonly SpinQueue _dragQueue = new(3);
    private SceneObject? _rig;
    private CharacterRenderer? _animal;
    private Camera? _camera;
    private RenderTexture? _texture;
    /// <summary>
    /// Counted in drag units, not degrees; Update converts it.
    /// </summary>
    private float _charRotation;
    private float _averageDragQueue;
    private bool _isDragging;

    /// <summary>The animal, in the skin that it wears.</summary>
    [Bind] public partial CharacterObject? Character { get; set; }

    /// <summary>The number of another skin to show; below 0 it is the animal's own.</summary>
    [Bind] public partial int Skin { get; set; } = -1;

    /// <summary>The animal is not the player's yet.</summary>
    [Bind] public partial bool IsLocked { get; set; }

    /// <summary>A plain picture in place of the model.</summary>
    [Bind] public partial bool IsFlat { get; set; }

    [Bind] public partial bool IsGray { get; set; }

    [Bind] public partial PreviewPose Pose { get; set; }

    /// <summary>The animal is heard as well.</summary>
    [Field] public bool WithSound { get; set; }

    /// <summary>But not when it first greets.</summary>
    [Field] public bool DisableFirstSound { get; set; }

    [Field] public partial bool Interactable { get; set; } = true;
    [Field] public partial bool RotationEnabled { get; set; } = true;
    [Field] public ObjectEvent OnClick { get; private set; } = new();

    /// <summary>Shows an animal; the same one again only greets.</summary>
    public void Setup(CharacterObject character, bool isFlat = false)
    {
        if (Character == character && IsFlat == isFlat && _animal.Exists())
            ResetCharStoreAnimation();

        (Character, IsFlat) = (character, isFlat);
    }

    public void ResetCharStoreAnimation()
    {
        // Only the store pose has a greeting to repeat; the other poses are left as they are.
        if (_animal.Exists() && Pose == PreviewPose.Store)
            _animal.ForcePlayCharStore();
    }

    /// <summary>Shows no model any more.</summary>
    public void Clean()
    {
        if (_animal.Exists())
        {
            // The sounds are stopped while the animal still exists, before its object is
            // destroyed.
            _animal.ForceStopLobbySounds();
            _animal.SceneObject.Destroy();
        }

        _animal = null;
    }

    public void OnBeginDrag(PointerEvent pointer) => _isDragging = true;

    public void OnDrag(PointerEvent pointer)
    {
        // Each movement is also remembered, so that the spin after letting go can follow the speed
        // of the finger.
        _dragQueue.Add(pointer.Delta.X);
        _charRotation -= pointer.Delta.X;
    }

    /// <summary>
    /// The average of the remembered movements becomes the spin that Update carries on.
    /// </summary>
    public void OnEndDrag(PointerEvent pointer) => (_isDragging, _averageDragQueue) = (false, _dragQueue.TakeAverage());

    /// <summary>
    /// Required by the interface; pressing alone does nothing.
    /// </summary>
    public void OnPointerDown(PointerEvent pointer)
    {
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        // The release that ends a drag is not a click. This needs OnPointerUp to arrive before
        // OnEndDrag, which clears the flag.
        if (_isDragging || !Interactable)
            return;

        // A tap stops any spin that is left before the animal greets.
        _averageDragQueue = 0;
        ResetCharStoreAnimation();
        OnClick.Invoke();
    }

    protected override void OnEnable() => Show();

    protected override void OnDisable()
    {
        if (_rig.Exists())
            _rig.SetActive(false);

        // The texture goes back while the element is hidden; OnEnable runs Show, which builds the
        // model and borrows again.
        Release();
    }

    protected override void OnDestroy()
    {
        // The rig is created without a parent, so it does not disappear along with this element.
        if (_rig.Exists())
            _rig.Destroy();
    }

    protected override void Update()
    {
        if (!_animal.Exists())
            return;

        if (RotationEnabled)
            _animal.Transform.LocalEulerAngles = new Vector3(0, _cameraAngleX + _charRotation * DegreesPerUnit, 0);

        // While the finger is down, OnDrag alone moves the animal; leftover spin would add to it.
        if (_isDragging)
            return;

        _charRotation -= _averageDragQueue;
        _averageDragQueue *= _rotationDrag;
    }

    /// <summary>The texture fits the element only once the layout is done.</summary>
    protected override void LateUpdate()
    {
        // Without a texture the size counts as 0 by 0, so filming starts as soon as the layout
        // gives the element a real size.
        if (_animal.Exists() && SizeOfTexture() != (_texture.Exists() ? (_texture.Width, _texture.Height) : default))
            Film();
    }

    partial void OnCharacterChanged() => Show();
    partial void OnSkinChanged() => Show();
    partial void OnIsFlatChanged() => Show();
    partial void OnPoseChanged() => Show();
    partial void OnIsLockedChanged() => Tint();
    partial void OnIsGrayChanged() => Tint();

    /// <summary>
    /// A number that none of the skins has, such as the default -1, falls back to the skin that the
    /// animal wears. Null without an animal.
    /// </summary>
    private CharacterObjectSkin? ShownSkin =>
        Character.Exists() ? Array.Find(Character.Skins, skin => skin.Id == Skin) ?? Character.Skin : null;

    private void Show()
    {
        // Changes made while the element is inactive are not lost, because OnEnable calls this
        // again.
        if (!IsActiveAndEnabled)
            return;

        Clean();
        var skin = ShownSkin;
        // A skin without a model is shown flat even if IsFlat is false.
        var hasModel = !IsFlat && skin != null && skin.Model.Exists();
        _picture.SceneObject.SetActive(hasModel);
        if (_shadow.Exists())
            _shadow.SetActive(skin != null);
        if (_flat.Exists())
        {
            _flat.Sprite = skin?.CharPhotoCentered;
            _flat.SceneObject.SetActive(skin != null && !hasModel);
        }

        if (hasModel)
            Place(skin!.Model!);
        else
            Release();

        // Comes last, because a newly created model has not been given its gray state yet.
        Tint();
    }

    private void Place(Model model)
    {
        // The rig and its camera are built once and reused for later animals. The clear background
        // lets the screen show through around the animal.
        if (!_rig.Exists())
        {
            _rig = new SceneObject("Preview");
            _rig.Transform.Position = Rigs.NextPlace();
            _camera = new SceneObject("Camera", _rig).AddComponent<Camera>();
            (_camera.Depth, _camera.FieldOfView, _camera.DrawsShadows, _camera.BackgroundColor) = (-10, FieldOfView, false, Color.Clear);
        }

        _rig.SetActive(true);
        _animal = CharacterRenderer.Create(model, Character!.LoadRendererTemplate(), _rig);
        _animal.Setup(Character, SceneObject, WithSound, DisableFirstSound);
        (_charRotation, _averageDragQueue) = (0, 0);
        // Filming comes before PlacePositions, which needs both the texture and the camera in its
        // final place.
        Film();
        PlacePositions();
        if (Pose == PreviewPose.Store)
            _animal.PlayCharStore(DisableFirstSound);
        else if (Pose == PreviewPose.Win)
            _animal.SetupWinAnimation();
        else
            _animal.SetupDeathViewAnimation();
    }

    private void PlacePositions()
    {
        Place(_stickerPosition, _animal!.StickerUITransform);
        Place(_facePosition, _animal.FaceUITransform);
        Place(_pedestalPosition, _animal.Transform);
    }

    private void Place(RectTransform? position, Transform at)
    {
        if (!position.Exists() || !_texture.Exists())
            return;

        // The pixel is turned into a fraction of the texture and then scaled to the element, whose
        // size may differ. Pixel 512 of 1024 on an element 400 wide gives 200, counted from the
        // corner to which the anchors are set.
        var pixel = _camera!.WorldToScreenPoint(at.Position);
        (position.AnchorMin, position.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        position.AnchoredPosition = new Vector2(pixel.X / _texture.Width, pixel.Y / _texture.Height) * RectTransform.Size;
    }

    private void Film()
    {
        // Gives back the old texture first, so that this view holds at most one.
        Release();
        var (width, height) = SizeOfTexture();
        // Happens before the layout is done; LateUpdate tries again once there is a size.
        if (width < 1 || height < 1)
            return;

        _texture = Rigs.Borrow(width, height);
        (_camera!.TargetTexture, _picture.Texture) = (_texture, _texture);
        // A model no taller than 2, or one without a renderer, gives 2 * 1.12 = 2.24.
        var shown = MathF.Max(StandingHeight, _animal!.GetComponentInChildren<Renderer>()?.LocalBounds.Size.Y ?? 0) * Headroom;
        var transform = _camera.Transform;
        transform.LocalEulerAngles = new Vector3(Pitch, 0, 0);
        // Steps back along the line of sight until half the shown height fills half the field of
        // view. For 2.24 that is 1.12 / tan(8°), about 7.97, from a point at height 1.06.
        transform.LocalPosition = new Vector3(0, shown / 2 - 0.06f, 0) - transform.Forward * (shown / 2 / MathF.Tan(FieldOfView / 2 * MathF.PI / 180));
    }

    private void Release()
    {
        if (!_texture.Exists())
            return;

        // Camera and picture let go of the texture before it is returned, so that neither still
        // uses it when it is lent out again.
        if (_camera.Exists())
            _camera.TargetTexture = null;

        _picture.Texture = null;
        Rigs.Return(_texture);
        _texture = null;
    }

    private (int Width, int Height) SizeOfTexture()
    {
        var size = _picture.RectTransform.Size * ScreenScale.Of(Screen);
        // Shrinks both sides alike and never enlarges: 2048 by 1024 gets scale 0.5 and becomes
        // 1024 by 512. The inner maximum prevents division by zero for an element without size.
        var scale = MathF.Min(1, LargestTexture / MathF.Max(1, MathF.Max(size.X, size.Y)));
        return ((int)(size.X * scale), (int)(size.Y * scale));
    }

    private void Tint()
    {
        // The locked colour is laid over the model's picture and the flat one, while gray is set
        // on the model's own look.
        var color = IsLocked ? _disabledColor : Color.White;
        _picture.Color = color;
        if (_flat.Exists())
            _flat.Color = color;
        if (_animal.Exists())
            _animal.Look.SetGrayScale(IsGray);
    }
}
