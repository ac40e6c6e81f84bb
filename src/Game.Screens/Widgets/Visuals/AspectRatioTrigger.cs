using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Keeps an element's aspect ratio only in areas of certain shapes.</summary>
public sealed partial class AspectRatioTrigger : UiBehaviour, IShapeObserver
{
    [Field] private AspectRatioFitter _aspectRatioFitter = null!;

    /// <summary>The fitter works in areas whose ratio of width to height is below this value, and above the next one.</summary>
    [Field] private float _lessThanValue = float.PositiveInfinity;

    [Field] private float _biggerThanValue;

    public void OnShapeChanged()
    {
        // The shape is reported before the template's parts are connected.
        if (!_aspectRatioFitter.Exists())
            return;

        var ratio = RectTransform.Size.X / (RectTransform.Size.Y + 1);
        _aspectRatioFitter.Enabled = ratio < _lessThanValue && ratio > _biggerThanValue;
    }

    protected override void Awake() => OnShapeChanged();
}

/// <summary>Scales its content to the largest size that fits.</summary>
public sealed partial class ScaleFitter : UiBehaviour, IShapeObserver
{
    [Field] private RectTransform _content = null!;

    [Field] private float _mostScale = float.PositiveInfinity;

    public float GetScale() => MathF.Min(_mostScale, MathF.Min(
        MathF.Abs(RectTransform.Size.X / MathF.Max(1, _content.Size.X)), MathF.Abs(RectTransform.Size.Y / MathF.Max(1, _content.Size.Y))));

    public void OnShapeChanged() => ForceUpdate();

    [Handler]
    public void ForceUpdate()
    {
        if (IsActiveAndEnabled)
            _content.LocalScale = new System.Numerics.Vector3(GetScale());
    }

    protected override void OnEnable() => ForceUpdate();
}

/// <summary>Belongs to the content of a <see cref="ScaleFitter"/> whose size changes by itself.</summary>
public sealed partial class FittedContent : UiBehaviour, IShapeObserver
{
    [Field] private ScaleFitter _room = null!;

    public void OnShapeChanged()
    {
        // The shape is reported before the template's parts are connected.
        if (_room.Exists())
            _room.ForceUpdate();
    }
}

/// <summary>Keeps an element at the position of another one.</summary>
public sealed partial class RectTransformUpdateHook : UiBehaviour
{
    [Field] public RectTransform? Hook { get; set; }

    protected override void LateUpdate()
    {
        if (Hook.Exists())
            RectTransform.Position = Hook.Position;
    }
}
