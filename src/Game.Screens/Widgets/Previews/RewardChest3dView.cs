/*
 * Creates a model from Chest on its own PreviewStage, whose camera renders it into _picture. Show
 * rebuilds the model on enabling and on a new Chest, then frames it through Film. LateUpdate turns
 * it and films again once the picture's size no longer fits. Disabling closes the stage but keeps
 * it for the next Show.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Shows a chest or another thing as a swaying model: <c>&lt;RewardChest3dView chest="{Chest}"/&gt;</c>.</summary>
public sealed partial class RewardChest3dView : UiBehaviour, IPointerClickHandler
{
    private const float SwayDegrees = 9;
    private const float SwaySpeed = 1.7f;

    /// <summary>Raises the model, in world units, since the front edge of a wide thing appears lower than its middle.</summary>
    private const float Lift = 0.14f;

    [Part] private RawImage _picture = null!;
    [Field] private float _yaw = 155;
    [Field] private Color _disabledColor = new(0.6f, 0.6f, 0.6f);

    private PreviewStage? _stage;
    private SceneObject? _shown;

    [Bind] public partial Model? Chest { get; set; }
    [Bind] public partial bool IsLocked { get; set; }
    [Field] public bool Interactable { get; set; } = true;
    [Field] public ObjectEvent OnClick { get; private set; } = new();

    public void OnPointerClick(PointerEvent pointer)
    {
        if (Interactable)
            OnClick.Invoke();
    }

    protected override void OnEnable() => Show();
    protected override void OnDisable() => _stage?.Close();
    protected override void OnDestroy() => _stage?.Destroy();

    protected override void LateUpdate()
    {
        if (!_shown.Exists())
            return;

        // With the default yaw of 155, the angle swings between 146 and 164 degrees, once in about
        // 3.7 seconds (2π / 1.7).
        _shown.Transform.LocalEulerAngles = new Vector3(0, _yaw + (float)Math.Sin(Runtime.Current.Time.Now * SwaySpeed) * SwayDegrees, 0);
        if (!_stage!.Fits)
            Film();
    }

    partial void OnChestChanged() => Show();
    partial void OnIsLockedChanged() => _picture.Color = IsLocked ? _disabledColor : Color.White;

    private void Show()
    {
        // A chest set while inactive is not lost, since OnEnable calls Show again.
        if (!IsActiveAndEnabled)
            return;

        if (_shown.Exists())
            _shown.Destroy();

        // Without a chest, this keeps LateUpdate from filming on the closed stage.
        _shown = null;
        _picture.SceneObject.SetActive(Chest.Exists());
        if (!Chest.Exists())
        {
            _stage?.Close();
            return;
        }

        _stage ??= new PreviewStage(_picture);
        _shown = Chest.Create(_stage.Open());
        _shown.Transform.LocalPosition = new Vector3(0, Lift, 0);
        OnIsLockedChanged();
        Film();
    }

    /// <summary>
    /// Swaying does not change the diagonal of the local bounds, so the framing stays steady. A
    /// unit cube gives 1.73 * 0.8, about 1.39.
    /// </summary>
    private void Film() => _stage!.Film(_shown!.GetComponentInChildren<Renderer>()!.LocalBounds.Size.Length() * 0.8f);
}
