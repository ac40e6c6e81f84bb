using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

public enum PurchaseTooltipState
{
    Hidden,
    PriceTag,

    /// <summary>Asks for a second tap to confirm the purchase.</summary>
    TapConfirm,

    /// <summary>The price tag falls off, because nothing is left or the player cannot pay.</summary>
    SoldOut,
}

/// <summary>The text below a button that sells an item: its price, or the question whether to buy.</summary>
public sealed partial class ConsumablesPurchaseTooltipView : UiBehaviour
{
    private const float PopScale = 1.2f;
    private const float SecondsToPop = 0.1f;
    private const float SecondsToRead = 0.7f;
    private const float SecondsToTilt = 0.35f;
    private const float SecondsToFall = 0.4f;
    private const float FallHeight = 90;

    /// <summary>The tag hangs by one corner for a moment.</summary>
    private static readonly Vector3 Tilt = new(0, 0, -22);

    [Part] private CanvasGroup _content = null!;

    private Tween _fall;

    [Bind] public partial PurchaseTooltipState State { get; set; }
    [Bind] public partial int Price { get; set; }

    [Bind] public bool IsPrice => State is PurchaseTooltipState.PriceTag or PurchaseTooltipState.SoldOut;
    [Bind] public bool IsQuestion => State == PurchaseTooltipState.TapConfirm;

    public void Setup(PurchaseTooltipState state, int price)
    {
        // A tag that falls off hides itself.
        if ((State == state && Price == price) || (State == PurchaseTooltipState.SoldOut && state == PurchaseTooltipState.Hidden))
            return;

        _fall.Kill();
        var isNew = State != state;
        (State, Price) = (state, price);
        if (isNew && IsQuestion)
        {
            Tween.Kill(_content.Transform, complete: true);
            _content.Transform.TweenScale(PopScale, SecondsToPop).Loops(2, LoopMode.Yoyo);
        }
    }

    public void SetAlpha(float alpha) => _content.Alpha = alpha;

    /// <summary>Shows the price for the last time: its tag tilts and falls off.</summary>
    public void PlaySoldOutAnim(int price)
    {
        Setup(PurchaseTooltipState.SoldOut, price);
        var tag = _content.Transform;
        _fall = Tween.Sequence()
            .AppendPause(SecondsToRead)
            .Append(tag.TweenTurn(Tilt, SecondsToTilt).Ease(Ease.OutBounce))
            .Append(tag.TweenLocalMove(tag.LocalPosition - new Vector3(0, FallHeight, 0), SecondsToFall).Ease(Ease.InQuad))
            .Join(tag.TweenScale(0, SecondsToFall).Ease(Ease.InQuad))
            .For(this)
            .OnKill(Rest);
    }

    private void Rest()
    {
        var tag = _content.Transform;
        (tag.LocalEulerAngles, tag.LocalScale) = (Vector3.Zero, Vector3.One);
        ((RectTransform)tag).AnchoredPosition = Vector2.Zero;
        State = PurchaseTooltipState.Hidden;
    }
}
