using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.WorldHud;
using Game.Platform.Collections;

namespace Game.Screens.Hud;

/// <summary>Tells the match which parts of its picture cannot be seen, because something lies over them.</summary>
public sealed partial class HudCover : UiBehaviour
{
    [Dependency] private partial PictureCover Cover { get; }

    /// <summary>Whatever is fainter counts as invisible.</summary>
    private const float Faint = 0.3f;

    private const float SecondsBetweenLooks = 0.1f;

    /// <summary>What lies over the match; only what can be seen of it counts.</summary>
    [Field] private RectTransform[] _elements = [];

    private readonly List<Rect> _areas = [];
    private double _nextLook;

    protected override void Update()
    {
        if (Runtime.Current.Time.Now < _nextLook)
            return;

        _nextLook = Runtime.Current.Time.Now + SecondsBetweenLooks;
        _areas.Clear();
        foreach (var element in _elements)
        {
            if (element.Exists() && element.SceneObject.ActiveInHierarchy)
                AddVisible(element, element.GetComponentInParent<Canvas>()!.Camera!);
        }

        Cover.Set(_areas);
    }

    protected override void OnDestroy()
    {
        _areas.Clear();
        Cover.Set(_areas);
        base.OnDestroy();
    }

    /// <summary>What stands on something visible counts as a part of it.</summary>
    /// <param name="camera">That of the element's canvas, which may be another one.</param>
    private void AddVisible(RectTransform element, Camera camera)
    {
        if (!element.SceneObject.ActiveSelf || element.GetComponent<CanvasGroup>() is { Enabled: true, Alpha: < Faint })
            return;

        if (element.GetComponent<Graphic>() is { Enabled: true, Color.A: >= Faint } and not (TouchArea or Image { Kind: ImageKind.Filled, FillAmount: 0 }))
        {
            var (low, high) = (ToPicture(element.Rect.Min), ToPicture(element.Rect.Max));
            _areas.Add(Rect.FromMinMax(Vector2.Min(low, high), Vector2.Max(low, high)));
            return;
        }

        for (var i = 0; i < element.ChildCount; i++)
        {
            if (element.GetChild(i) is RectTransform child)
                AddVisible(child, camera);
        }

        Vector2 ToPicture(Vector2 corner) => camera.WorldToViewportPoint(element.TransformPoint(new Vector3(corner, 0))).AsVector2();
    }
}
