using System.Numerics;
using System.Text.RegularExpressions;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Marks elements that may cover others, because players can move them aside.</summary>
public interface IFloating;

/// <summary>
/// Finds layout problems of the open screens: missing texts, texts that do not fit, and elements that overlap or are out of sight.
/// </summary>
public sealed partial class LayoutReview
{
    [Dependency] private static partial CanvasSystem Canvases { get; }
    [Dependency] private static partial Screen Screen { get; }

    /// <summary>Deviations up to this number of canvas units are ignored.</summary>
    private const float Tolerance = 4;

    /// <summary>The smallest readable font size in canvas units; 10 pixels in a window of 960 x 540.</summary>
    private const float SmallestType = 20;

    private readonly List<Thing> _things = [];
    private bool _isFloating;

    /// <summary>Design units per unit of the present canvas. They differ in upright windows, where some canvases are larger.</summary>
    private float _unit = 1;

    private readonly List<string> _problems = [];

    private LayoutReview()
    {
    }

    /// <summary>Checks everything as it was last laid out, and describes each problem in a line.</summary>
    public static IReadOnlyList<string> Run()
    {
        var review = new LayoutReview();
        foreach (var canvas in Canvases.Canvases.Where(static canvas => canvas.IsRoot && canvas.Mode != CanvasMode.World)
            .OrderBy(static canvas => canvas.Camera.Exists() ? canvas.Camera.Depth : 0).ThenBy(static canvas => canvas.SortingOrder))
        {
            review._unit = canvas.ScaleFactor / ScreenScale.Of(Screen);
            review.Look(canvas.RectTransform, canvas.RectTransform, canvas.RectTransform.Rect, isCut: false);
        }

        review.FindOverlaps();
        return review._problems;
    }

    private void Look(RectTransform element, RectTransform canvas, Rect window, bool isCut)
    {
        if (!element.SceneObject.ActiveInHierarchy || element.GetComponent<CanvasGroup>() is { Enabled: true, Alpha: < 0.05f })
            return;

        var isPartOfFloating = _isFloating;
        _isFloating |= element.GetComponent<IFloating>().Exists();
        var toCanvas = element.LocalToWorld * canvas.WorldToLocal;
        var place = Area(element.Rect, toCanvas);
        var graphic = element.GetComponent<Graphic>();
        if (element.Size.X < 0 || element.Size.Y < 0)
            _problems.Add($"{PathOf(element)} has a size below zero: {element.Size.X:0.#} x {element.Size.Y:0.#}.");

        if (graphic.Exists() && graphic.IsActiveAndEnabled && graphic.Color.A > 0.05f)
        {
            if (graphic.RaycastTarget)
                _things.RemoveAll(thing => Covers(ToDesign(place), thing.Place) && !IsRelated(thing.Element, element));

            if (graphic is Text text)
                LookAtText(text, toCanvas, window, isCut);
        }

        // An element that covers the whole canvas only catches taps, and one that lets them through is no control at the moment.
        if (element.GetComponent<Selectable>().Exists() && !Covers(place, canvas.Rect) && !(graphic.Exists() && !graphic.RaycastTarget))
            Add(element, place, window, isCut);

        if (element.GetComponent<Mask>() is { Enabled: true } mask)
            (window, isCut) = (window.Intersect(Area(mask.VisibleRect, toCanvas)), true);

        for (var i = 0; i < element.ChildCount; i++)
        {
            if (element.GetChild(i) is RectTransform child)
                Look(child, canvas, window, isCut);
        }

        _isFloating = isPartOfFloating;
    }

    private void LookAtText(Text text, in Matrix4x4 toCanvas, Rect window, bool isCut)
    {
        var layout = text.Layout;
        if (layout.Glyphs.IsEmpty)
            return;

        if ((text.Key.Length > 0 && text.Value == text.Key) || KeyForm.IsMatch(text.Value))
            _problems.Add($"{PathOf(text.RectTransform)}: There is no text \"{text.Value}\".");

        if (layout.Glyphs[0].Size < SmallestType)
            _problems.Add($"{PathOf(text.RectTransform)}: \"{text.Value}\" is squeezed to letters of {layout.Glyphs[0].Size:0.#} units, which nobody can read on a phone.");

        var (left, right) = (float.MaxValue, float.MinValue);
        foreach (var glyph in layout.Glyphs)
            (left, right) = (MathF.Min(left, glyph.Position.X), MathF.Max(right, glyph.Position.X + glyph.Advance));

        // Lines contain space above and below their letters, which may extend beyond the rectangle.
        var (room, air) = (text.RectTransform.Rect, layout.Glyphs[0].Size * 0.2f);
        var (top, bottom) = (layout.Lines[0].Top + air, layout.Lines[^1].Bottom - air);
        var letters = Rect.FromMinMax(new Vector2(room.X + left, room.Max.Y - bottom), new Vector2(room.X + right, room.Max.Y - top));
        var (wide, high) = (letters.Width - room.Width, letters.Height - room.Height);
        if (wide > Tolerance || high > Tolerance)
            _problems.Add($"{PathOf(text.RectTransform)}: \"{text.Value}\" needs {MathF.Max(wide, 0):0} more units of width and {MathF.Max(high, 0):0} of height.");

        Add(text.RectTransform, Area(letters, toCanvas), window, isCut);
    }

    private void Add(RectTransform element, Rect place, Rect window, bool isCut)
    {
        var seen = place.Intersect(window);
        if (isCut && (seen.Width <= 0 || seen.Height <= 0))
            return;

        if (!isCut && (place.Width - seen.Width > Tolerance || place.Height - seen.Height > Tolerance))
            _problems.Add($"{PathOf(element)} is partly or wholly out of sight.");

        if (!_isFloating)
            _things.Add(new Thing(element, ToDesign(isCut ? seen : place)));
    }

    private void FindOverlaps()
    {
        for (var i = 0; i < _things.Count; i++)
        {
            for (var j = i + 1; j < _things.Count; j++)
            {
                var (a, b) = (_things[i], _things[j]);
                var shared = a.Place.Intersect(b.Place);
                if (shared.Width > Tolerance && shared.Height > Tolerance && !IsRelated(a.Element, b.Element))
                    _problems.Add($"{PathOf(a.Element)} and {PathOf(b.Element)} overlap by {shared.Width:0} x {shared.Height:0} units.");
            }
        }
    }

    private Rect ToDesign(Rect place) => Rect.FromMinMax(place.Min * _unit, place.Max * _unit);

    private static bool Covers(Rect above, Rect below) =>
        above.X <= below.X + Tolerance && above.Y <= below.Y + Tolerance && above.Max.X >= below.Max.X - Tolerance && above.Max.Y >= below.Max.Y - Tolerance;

    /// <summary>
    /// Whether one element contains the other. Such elements may overlap, as may parts of one control, such as a badge on its corner.
    /// </summary>
    private static bool IsRelated(RectTransform a, RectTransform b) => a.IsChildOf(b) || b.IsChildOf(a);

    private static Rect Area(Rect rect, in Matrix4x4 matrix)
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var corner in (ReadOnlySpan<Vector2>)[rect.Min, rect.Max, new(rect.X, rect.Max.Y), new(rect.Max.X, rect.Y)])
        {
            var point = Vector3.Transform(new Vector3(corner, 0), matrix);
            (min, max) = (Vector2.Min(min, new Vector2(point.X, point.Y)), Vector2.Max(max, new Vector2(point.X, point.Y)));
        }

        return Rect.FromMinMax(min, max);
    }

    [GeneratedRegex(@"\A[a-z0-9]+(_[a-z0-9]+)+\z")]
    private static partial Regex KeyForm { get; }

    private static string PathOf(Transform element)
    {
        var path = element.SceneObject.Name;
        for (var level = element.Parent; level.Exists(); level = level.Parent)
            path = $"{level.SceneObject.Name}/{path}";

        return path;
    }

    private readonly record struct Thing(RectTransform Element, Rect Place);
}
