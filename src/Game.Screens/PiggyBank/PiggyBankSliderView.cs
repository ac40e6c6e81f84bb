using Engine.Ui;
using Game.Metagame.PiggyBank;
using Game.Metagame.Shop;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Promotion;

namespace Game.Screens.PiggyBank;

/// <summary>Promotes a full piggy bank, which expires after a while.</summary>
[Promotion(50)]
public sealed partial class PiggyBankPromotion : IPromotion
{
    [Dependency] private partial MetagamePiggyBankCache Bank { get; }
    [Dependency] private partial PiggyBankReports Reports { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>Whether the bank is full, and the player has already watched it fill up.</summary>
    public bool IsOn => Bank is { IsFeatureActive: true, IsFull: true, PointsDelta: 0 };

    [Bind] public DateTime Ends => DateTimeExtensions.FromEpoch(Bank.ExpiresAt);

    /// <summary>Opens the piggy bank's popup.</summary>
    public void Open()
    {
        Reports.Click("Slider");
        Screens.Open<PiggyBankPopupViewController>($"piggy_{Wireframe.CurrentViewController?.GetTopMostViewController().ScreenName}").Forget();
    }
}

/// <summary>The piggy bank at home. New savings from chests fill it in an animation, and it moves to the carousel once it is full.</summary>
public sealed partial class PiggyBankSliderView : UiBehaviour
{
    private const int Percent = 100;
    private const float SwellSeconds = 0.35f;
    private const float FillSeconds = 1.8f;
    private const float Swollen = 1.5f;

    private readonly PiggyBankPromotion _promotion = new();

    [Part] private RectTransform _bank = null!;

    [Dependency] private partial MetagamePiggyBankCache Bank { get; }
    [Dependency] private partial MetagameShopClient Shop { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial Screens Screens { get; }

    [Bind] public partial bool IsFilling { get; private set; }

    [Bind] public bool IsShown => Bank.IsFeatureActive && (IsFilling || !_promotion.IsOn);

    /// <summary>Share of the bank that shows as filled, from 0 to 1. Points from chests opened since the last visit are added by the animation.</summary>
    [Bind] public float Fill => (float)Bank.FillPercentageBeforeAddingPoints;

    [Bind] public string FillText => $"{(int)(Fill * Percent)}%";

    protected override void OnDisable()
    {
        IsFilling = false;
        Tween.Kill(this);
        _bank.LocalScale = System.Numerics.Vector3.One;
    }

    protected override void Update()
    {
        if (Bank.PointsDelta > 0 && !IsFilling && !Session.IsOpeningChest && IsSeen)
            Grow().Forget();
    }

    [Handler]
    private void Open()
    {
        if (Menus.MayLeave())
            _promotion.Open();
    }

    /// <summary>Whether the home page is visible, and nothing covers it.</summary>
    private bool IsSeen => Menus.Root?.GetTopMostViewController() is MainMenuController { IsUncovered: true };

    /// <summary>Whether the bank is full, and the player has not paid for it yet.</summary>
    private bool IsForSale => Bank.IsFull && !Shop.IsBuying(Bank.GetPiggyBankShopProduct());

    private async Task Grow()
    {
        if (Bank.PointsBefore >= Bank.CurrentPoints)
        {
            Forget();
            return;
        }

        IsFilling = true;
        _bank.TweenScale(Swollen, SwellSeconds).Ease(Ease.OutBack).For(this);
        await GameTask.Delay(SwellSeconds);
        if (!this.Exists() || !IsFilling)
            return;

        Forget();
        await GameTask.Delay(FillSeconds);
        if (!this.Exists() || !IsFilling)
            return;

        _bank.TweenScale(1, SwellSeconds).Ease(Ease.OutSine).For(this);
        IsFilling = false;
        await GameTask.Until(() => !this.Exists() || IsSeen);
        if (!this.Exists() || !IsForSale || PlayerPreferences.PlayedPiggyBankFullAnimation)
            return;

        // The team's match may begin during the celebration, and must not be covered.
        if (await Screens.Open<PiggyBankFullOverlayViewController>(isWanted: () => IsForSale) != null && this.Exists() && IsSeen)
            Open();
    }

    /// <summary>Ends the animation: from now on the bank shows all points.</summary>
    private void Forget()
    {
        Bank.ResetPiggyPointsBefore();
        Bank.ResetPiggyPointsDelta();
    }
}
