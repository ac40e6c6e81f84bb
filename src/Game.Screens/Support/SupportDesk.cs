using Game.Platform.Publisher;
using Game.Platform.Reporting;

namespace Game.Screens.Support;

/// <summary>Leads players who need help to whoever gives it where this edition of the game comes from.</summary>
public sealed partial class SupportDesk
{
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial Screens Screens { get; }

    public bool HasCustomerSupport => Publisher.SupportChannel != 0;

    /// <param name="originView">The screen that the player comes from, for analytics.</param>
    /// <param name="showDebtInfo">Says what to do about a debt, also where there is no support for anything else.</param>
    public void SupportAction(string originView, bool showDebtInfo)
    {
        Analytics.Send(new SupportButtonClicked(originView));
        if (showDebtInfo || HasCustomerSupport)
            Screens.Open<SupportInfoPopupViewController>(new SupportInfo(Publisher.SupportChannel, showDebtInfo)).Forget();
    }

    [AnalyticsEvent("SupportButtonClicked")]
    private sealed record SupportButtonClicked(string OriginView);
}
