using Game.Account.Routes;
using Game.Account.Support;
using Game.Platform.Publisher;
using Game.Platform.Reporting;

namespace Game.Screens.Support;

/// <summary>Leads players who need help to whoever gives it where this edition of the game comes from.</summary>
public sealed partial class SupportDesk
{
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private static partial ISupportTickets Tickets { get; }

    public bool HasCustomerSupport => Publisher.SupportChannel != 0;

    /// <param name="originView">The screen that the player comes from, for analytics.</param>
    /// <param name="showDebtInfo">Says what to do about a debt, also where there is no support for anything else.</param>
    public void SupportAction(string originView, bool showDebtInfo)
    {
        Analytics.Send(new SupportButtonClicked(originView));
        if (showDebtInfo || HasCustomerSupport)
            Screens.Open<SupportInfoPopupViewController>(new SupportInfo(Publisher.SupportChannel, showDebtInfo)).Forget();
    }

    /// <summary>Passes on what a player thinks of the game.</summary>
    /// <exception cref="RequestException">Nobody took it.</exception>
    public async Task Write(string opinion)
    {
        // The first thing that one can write about the game is an opinion.
        var letter = new Letter(Assets.Load<SupportForm>("GameplayQuestionsForm")!);
        letter.Answers.OfType<Sentence>().Last().Value = opinion;
        await Tickets.CreateTicket(letter.Write());
    }

    [AnalyticsEvent("SupportButtonClicked")]
    private sealed record SupportButtonClicked(string OriginView);
}
