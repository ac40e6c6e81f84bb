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
        var size = RectTransform.LocalScale;
        RectTransform.LocalScale = Vector3.Zero;
        RectTransform.TweenScale(size, SecondsToPop).Delay(SecondsToLook + _order * SecondsBetween).Ease(Ease.OutBack, 2).For(this);
    }
}
