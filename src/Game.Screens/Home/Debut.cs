using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Home;

/// <summary>
/// Animates the first appearance of an element, on the newcomer's visit to the home screen that unlocks it: <c>&lt;Debut homecoming="2"/&gt;</c>.
/// </summary>
public sealed partial class Debut : UiBehaviour
{
    private const float SecondsToLook = 0.9f;
    private const float SecondsBetween = 0.18f;
    private const float SecondsToPop = 0.45f;

    /// <summary>Seconds in which no message covers the new element.</summary>
    private const float SecondsToSee = 1.5f;

    [Dependency] private partial HomeGrowth Growth { get; }

    [Field] private int _homecoming;

    /// <summary>The order among elements that appear on the same visit.</summary>
    [Field] private int _order;

    private bool _hasCome;

    protected override void OnEnable()
    {
        if (_hasCome || !Growth.IsNew(_homecoming))
            return;

        _hasCome = true;
        var (size, delay) = (RectTransform.LocalScale, SecondsToLook + _order * SecondsBetween);
        RectTransform.LocalScale = Vector3.Zero;
        RectTransform.TweenScale(size, SecondsToPop).Delay(delay).Ease(Ease.OutBack, 2).For(this);
        Growth.Grow(delay + SecondsToPop + SecondsToSee);
    }
}
