using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.WorldHud;
using Game.Platform.Collections;

namespace Game.Screens.Hud;

/// <summary>Reports to the match which parts of its picture are covered by the interface.</summary>
public sealed partial class HudCover : UiBehaviour
{
    [Dependency] private partial PictureCover Cover { get; }

    /// <summary>Elements with a lower opacity count as invisible.</summary>
    private const float LowestVisibleOpacity = 0.3f;

    private const float SecondsBetweenLooks = 0.1f;

    /// <summary>Elements in front of the match. Only their visible parts count.</summary>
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

    /// <summary>Adds the area of an element, or the areas of its children if the element itself is invisible.</summary>
    /// <param name="camera">The camera of the element's canvas.</param>
    private void AddVisible(RectTransform element, Camera camera)
    {
        if (!element.SceneObject.ActiveSelf || element.GetComponent<CanvasGroup>() is { Enabled: true, Alpha: < LowestVisibleOpacity })
            return;

        if (element.GetComponent<Graphic>() is { Enabled: true, Color.A: >= LowestVisibleOpacity } and not (TouchArea or Image { Kind: ImageKind.Filled, FillAmount: 0 }))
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
