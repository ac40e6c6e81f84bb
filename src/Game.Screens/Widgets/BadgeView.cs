using System.Globalization;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>The red spot that tells how many new things wait behind a button.</summary>
public partial class BadgeView : UiBehaviour
{
    [Part] private Text _label = null!;

    /// <summary>Below 1 the badge is away; one thing is an exclamation mark.</summary>
    [Bind] public partial int Amount { get; set; }

    /// <summary>One thing is the number 1.</summary>
    [Field] public partial bool OnlyNumber { get; set; }

    public void SetAmount(int amount, bool onlyNumber = false)
    {
        (OnlyNumber, Amount) = (onlyNumber, amount);
        OnAmountChanged();
    }

    protected override void Awake() => OnAmountChanged();

    partial void OnAmountChanged()
    {
        SceneObject.SetActive(Amount > 0);
        if (Amount > 0)
            _label.Value = Amount == 1 && !OnlyNumber ? "!" : Amount.ToString(CultureInfo.InvariantCulture);
    }
}
