using System.Globalization;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>The red badge with the number of new things behind a button: <c>&lt;BadgeView type="UnreadInbox"/&gt;</c>, or <c>amount="{News}"</c>.</summary>
public partial class BadgeView : UiBehaviour
{
    [Dependency] private static partial BadgeSystem Badges { get; }

    private Reaction<int>? _count;

    [Part] private Text _label = null!;

    /// <summary>The number. Below 1 the badge is hidden, and 1 shows as an exclamation mark.</summary>
    [Bind] public partial int Amount { get; set; }

    /// <summary>The kind of count that the badge follows; none if the amount is set from outside.</summary>
    [Field] public BadgeType Type { get; set; }

    /// <summary>Shows 1 as a number instead of an exclamation mark.</summary>
    [Field] public partial bool OnlyNumber { get; set; }

    public void SetAmount(int amount, bool onlyNumber = false)
    {
        (OnlyNumber, Amount) = (onlyNumber, amount);
        OnAmountChanged();
    }

    protected override void Awake() => OnAmountChanged();

    protected override void OnEnable() => _count = Type == BadgeType.None ? null : new Reaction<int>(this, () => Badges.GetBadgeNumber(Type), amount => Amount = amount);

    protected override void OnDisable() => _count?.Dispose();

    partial void OnAmountChanged()
    {
        GetComponent<CanvasGroup>()!.Alpha = Amount > 0 ? 1 : 0;
        _label.Value = Amount < 1 ? "" : Amount == 1 && !OnlyNumber ? "!" : Amount.ToString(CultureInfo.InvariantCulture);
    }
}
