using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Upgrades;

/// <summary>
/// The line between two nodes: <c>&lt;BridgeView way="{Bridge}" state="{BridgeState}"/&gt;</c>. It fills
/// when the node is unlocked, and again when it is reached.
/// </summary>
public sealed partial class BridgeView : UiBehaviour
{
    private const float SecondsToFill = 1;

    /// <summary>Seconds before the line begins to fill, since the one that leads to it fills first.</summary>
    private const float SecondsBeforeOpening = 1;

    private Tween _filling;

    [Bind] public partial Bridge? Way { get; set; }
    [Bind] public partial BridgeState State { get; set; }

    [Bind] public partial float Opened { get; private set; }
    [Bind] public partial float Crossed { get; private set; }

    partial void OnWayChanged()
    {
        if (Way is not { } way)
            return;

        var span = way.To - way.From;
        RectTransform.AnchoredPosition = (way.From + way.To) / 2;
        RectTransform.SizeDelta = RectTransform.SizeDelta with { X = span.Length() };
        RectTransform.LocalEulerAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(span.Y, span.X)));
    }

    partial void OnStateChanged()
    {
        _filling.Kill();
        (Opened, Crossed) = (State is BridgeState.Closed or BridgeState.Opening ? 0 : 1, State == BridgeState.Crossed ? 1 : 0);
        if (State == BridgeState.Opening)
            _filling = Tween.Value(0, 1, SecondsToFill, part => Opened = part).Delay(SecondsBeforeOpening).Ease(Ease.InExpo).For(this);
        else if (State == BridgeState.Crossing)
            _filling = Tween.Value(0, 1, SecondsToFill, part => Crossed = part).Ease(Ease.InExpo).For(this);
    }
}
