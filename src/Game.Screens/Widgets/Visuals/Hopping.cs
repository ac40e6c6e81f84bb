/*
 * Loops a hop on the element while IsOn is set. Enabling the element and changing IsOn both lead
 * to OnIsOnChanged, which lands the element and then starts a fresh tween if one is wanted. Awake
 * has to store the ground first, because hops and landings return to it.
 */
using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Lets an element hop while it can be claimed: <c>&lt;Group is="Hopping" isOn="{IsReady}"&gt;</c>.</summary>
public sealed partial class Hopping : UiBehaviour
{
    private const float Height = 26;
    private const float SecondsUp = 0.2f, SecondsDown = 0.22f, SecondsOfRest = 0.55f;

    /// <summary>The scale while it hops.</summary>
    [Field] private float _scale = 1.25f;

    private Tween _hopping;
    private Vector2 _ground;

    [Bind] public partial bool IsOn { get; set; }

    protected override void Awake() => _ground = RectTransform.AnchoredPosition;

    protected override void OnEnable() => OnIsOnChanged();

    protected override void OnDisable() => Land();

    partial void OnIsOnChanged()
    {
        // The position is known only after the element has been active.
        if (!IsActiveAndEnabled)
            return;

        // Landing first keeps two loops from moving the same transform, and lets a new one start
        // from the ground.
        Land();
        if (!IsOn)
            return;

        RectTransform.LocalScale = new Vector3(_scale, _scale, 1);
        // One round takes 0.2 + 0.22 + 0.55 = 0.97 seconds, the last part being a punch of the
        // scale on the ground.
        _hopping = Tween.Sequence()
            .Append(RectTransform.TweenAnchoredMove(_ground with { Y = _ground.Y + Height }, SecondsUp).Ease(Ease.OutSine))
            .Append(RectTransform.TweenAnchoredMove(_ground, SecondsDown).Ease(Ease.InSine))
            .Append(RectTransform.PunchScale(new Vector3(0.08f, -0.08f, 0), SecondsOfRest, vibrations: 2))
            .Loops(-1).For(this);
    }

    private void Land()
    {
        _hopping.Kill();
        (RectTransform.AnchoredPosition, RectTransform.LocalScale) = (_ground, Vector3.One);
    }
}
