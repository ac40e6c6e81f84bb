using Game.Account.Routes;
using Game.Account.Support;
using Game.Platform.Publisher;
using Game.Platform.Reporting;

namespace Game.Screens.Support;

/// <summary>Opens the support that belongs to this edition of the game.</summary>
public sealed partial class SupportDesk
{
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private static partial ISupportTickets Tickets { get; }

    public bool HasCustomerSupport => Publisher.SupportChannel != 0;

    /// <param name="originView">The screen that the player comes from, for analytics.</param>
    /// <param name="showDebtInfo">Explains how to settle a debt. This works also in editions without support.</param>
    public void SupportAction(string originView, bool showDebtInfo)
    {
        Analytics.Send(new SupportButtonClicked(originView));
        if (showDebtInfo || HasCustomerSupport)
            Screens.Open<SupportInfoPopupViewController>(new SupportInfo(Publisher.SupportChannel, showDebtInfo)).Forget();
    }

    /// <summary>Sends a player's opinion of the game to the support.</summary>
    /// <exception cref="RequestException">The support's server has refused it or cannot be reached.</exception>
    public async Task Write(string opinion)
    {
        // The subject of this form is feedback by default, and its last field takes the text.
        var letter = new Letter(Assets.Load<SupportForm>("GameplayQuestionsForm")!);
        letter.Answers.OfType<Sentence>().Last().Value = opinion;
        await Tickets.CreateTicket(letter.Write());
    }

    [AnalyticsEvent("SupportButtonClicked")]
    private sealed record SupportButtonClicked(string OriginView);
}
