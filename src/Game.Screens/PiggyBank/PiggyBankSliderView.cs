using Engine.Ui;
using Game.Metagame.PiggyBank;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Promotion;

namespace Game.Screens.PiggyBank;

/// <summary>A full piggy bank, which does not wait for ever.</summary>
[Promotion(50)]
public sealed partial class PiggyBankPromotion : IPromotion
{
    [Dependency] private partial MetagamePiggyBankCache Bank { get; }
    [Dependency] private partial PiggyBankReports Reports { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>It is full, and the player has seen that happen.</summary>
    public bool IsOn => Bank is { IsFeatureActive: true, IsFull: true, PointsDelta: 0 };

    [Bind] public DateTime Ends => DateTimeExtensions.FromEpoch(Bank.ExpiresAt);

    /// <summary>Shows what is in the bank, whatever that is.</summary>
    public void Open()
    {
        Reports.Click("Slider");
        Screens.Open<PiggyBankPopupViewController>($"piggy_{Wireframe.CurrentViewController?.GetTopMostViewController().ScreenName}").Forget();
    }
}

/// <summary>The piggy bank at home. It fills before the player's eyes when he has opened chests, and moves to the carousel once it is full.</summary>
public sealed partial class PiggyBankSliderView : UiBehaviour
{
    private const int Percent = 100;
    private const float SwellSeconds = 0.35f;
    private const float FillSeconds = 1.8f;
    private const float Swollen = 1.5f;

    private readonly PiggyBankPromotion _promotion = new();

    [Part] private RectTransform _bank = null!;

    [Dependency] private partial MetagamePiggyBankCache Bank { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial Screens Screens { get; }

    [Bind] public partial bool IsFilling { get; private set; }

    [Bind] public bool IsShown => Bank.IsFeatureActive && (IsFilling || !_promotion.IsOn);

    /// <summary>What chests have brought since the player was here last is still to come.</summary>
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

    /// <summary>The player is at home, and not busy elsewhere.</summary>
    private bool IsSeen => Menus.Root?.GetTopMostViewController() is MainMenuController { IsUncovered: true };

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
        if (this.Exists() && Bank.IsFull && !PlayerPreferences.PlayedPiggyBankFullAnimation && await Screens.Open<PiggyBankFullOverlayViewController>(isWanted: () => Bank.IsFull) != null)
            Open();
    }

    /// <summary>From now on everything shows.</summary>
    private void Forget()
    {
        Bank.ResetPiggyPointsBefore();
        Bank.ResetPiggyPointsDelta();
    }
}
