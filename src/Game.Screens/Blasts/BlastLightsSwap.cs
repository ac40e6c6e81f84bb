/*
 * Hangs copies of a template bulb evenly around the edge of its element and makes them blink in
 * turns. Start and later size changes call Hang, which places the bulbs and then has Light set the
 * starting pattern. While IsOn is set, Update flips every bulb once per interval.
 */
using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Blasts;

/// <summary>Light bulbs around its element, every other one of which is on: <c>&lt;BlastLightsSwap anchor="fill" isOn="{IsLastBoard}"/&gt;</c>.</summary>
public sealed partial class BlastLightsSwap : UiBehaviour, IShapeObserver
{
    private const float MillisecondsPerSecond = 1000;

    [Part] private SceneObject _bulb = null!;
    [Field] private float _lightsIntervalMS = 320;

    /// <summary>Approximate distance between two bulbs.</summary>
    [Field] private float _distance = 92;

    private readonly List<BlastBulb> _bulbs = [];
    private float _timer;
    private Vector2 _size;

    [Field] public partial bool IsOn { get; set; }

    /// <summary>
    /// Hang records the size it worked with, so calls without a real change of size cost nothing
    /// and do not restart the blinking.
    /// </summary>
    public void OnShapeChanged()
    {
        if (_bulb.Exists() && _size != RectTransform.Size)
            Hang();
    }

    protected override void Start()
    {
        // The template itself stays hidden; Hang activates the copies it needs.
        _bulb.SetActive(false);
        Hang();
    }

    protected override void Update()
    {
        if (!IsOn)
            return;

        _timer += Runtime.Current.Time.Delta * MillisecondsPerSecond;
        if (_timer < _lightsIntervalMS)
            return;

        // Time beyond the interval is dropped, so a slow frame causes one flip and not several.
        _timer = 0;
        foreach (var bulb in _bulbs)
            bulb.IsLit = !bulb.IsLit;
    }

    partial void OnIsOnChanged() => Light();

    /// <summary>
    /// Switching off must darken all bulbs here, because Update no longer touches them.
    /// </summary>
    private void Light()
    {
        _timer = 0;
        for (var i = 0; i < _bulbs.Count; i++)
            _bulbs[i].IsLit = IsOn && i % 2 == 0;
    }

    private void Hang()
    {
        _size = RectTransform.Size;
        // With a distance of 92, a size of 400 by 200 gives 4 and 2, hence 12 bulbs. Each side
        // leaves its end corner to the next side, so no corner gets two.
        var (across, down) = (Divide(_size.X), Divide(_size.Y));
        var places = Enumerable.Range(0, across).Select(i => new Vector2((float)i / across, 1))
            .Concat(Enumerable.Range(0, down).Select(i => new Vector2(1, 1 - (float)i / down)))
            .Concat(Enumerable.Range(0, across).Select(i => new Vector2(1 - (float)i / across, 0)))
            .Concat(Enumerable.Range(0, down).Select(i => new Vector2(0, (float)i / down)))
            .ToArray();
        // Bulbs are never destroyed: after shrinking, the surplus is deactivated and kept for
        // later growth.
        while (_bulbs.Count < places.Length)
            _bulbs.Add(_bulb.Instantiate(SceneObject).GetComponent<BlastBulb>()!);

        for (var i = 0; i < _bulbs.Count; i++)
        {
            _bulbs[i].SceneObject.SetActive(i < places.Length);
            if (i < places.Length)
                (_bulbs[i].RectTransform.AnchorMin, _bulbs[i].RectTransform.AnchorMax, _bulbs[i].RectTransform.AnchoredPosition) = (places[i], places[i], Vector2.Zero);
        }

        Light();
    }

    /// <summary>The number of bulbs on a side. Opposite sides have the same number, so that lit and unlit bulbs alternate all around.</summary>
    private int Divide(float length) => Math.Max(1, (int)MathF.Round(length / _distance));
}

/// <summary>A bulb that is lit or not.</summary>
public sealed partial class BlastBulb : UiBehaviour
{
    [Bind] public partial bool IsLit { get; set; }
}
