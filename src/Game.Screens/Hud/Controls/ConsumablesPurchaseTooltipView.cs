using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

public enum PurchaseTooltipState
{
    Hidden,
    PriceTag,

    /// <summary>Asks for a second tap to confirm the purchase.</summary>
    TapConfirm,
}

/// <summary>The text below a button that sells an item: its price, or the question whether to buy.</summary>
public sealed partial class ConsumablesPurchaseTooltipView : UiBehaviour
{
    private const float PopScale = 1.2f;
    private const float SecondsToPop = 0.1f;
    private const float SecondsToFall = 0.6f;

    [Part] private CanvasGroup _content = null!;

    [Bind] public partial PurchaseTooltipState State { get; set; }
    [Bind] public partial int Price { get; set; }

    [Bind] public bool IsPrice => State == PurchaseTooltipState.PriceTag;
    [Bind] public bool IsQuestion => State == PurchaseTooltipState.TapConfirm;

    public void Setup(PurchaseTooltipState state, int price)
    {
        if (State == state && Price == price)
            return;

        var isNew = State != state;
        (State, Price) = (state, price);
        if (isNew && IsQuestion)
        {
            Tween.Kill(_content.Transform, complete: true);
            _content.Transform.TweenScale(PopScale, SecondsToPop).Loops(2, LoopMode.Yoyo);
        }
    }

    public void SetAlpha(float alpha) => _content.Alpha = alpha;

    /// <summary>Animates how the price tag falls off.</summary>
    public void PlaySoldOutAnim()
    {
        if (State == PurchaseTooltipState.Hidden)
            return;

        _content.Transform.TweenScale(Vector3.Zero, SecondsToFall).Ease(Ease.InBack).OnComplete(() => State = PurchaseTooltipState.Hidden);
    }
}
