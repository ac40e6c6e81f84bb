/*
 * Shows one letter for each configured support form, lets the player fill one in, and sends it as
 * a ticket. The constructor builds the letters once, so typed answers survive a switch to another
 * subject. Choose sets the current letter, from which Rows and CanSend are derived. Send starts
 * SendLetter, which turns that letter into a ticket and closes the popup on success. After a
 * refused or cancelled request the popup stays open with its answers, so the player can try again.
 */
using System.Globalization;
using Engine.Ui;
using Game.Account.Routes;
using Game.Account.Support;
using Game.Platform.Dialogs;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Support;

/// <summary>Lets players write to the support.</summary>
[Screen]
public sealed partial class HelpDeskViewController : PopupController<HelpDeskView>
{
    [Dependency] private partial CustomerSupportFormConfiguration Forms { get; }
    [Dependency] private static partial ISupportTickets Tickets { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial OperatorPages Pages { get; }

    public HelpDeskViewController()
    {
        // Must be set before Choose runs, because Choose walks through Letters. At least one form
        // has to be configured, since taking the first letter of an empty list throws.
        Letters = [.. Forms.Forms.Select(static form => new Letter(form))];
        Choose(Letters[0]);
    }

    [Bind] public IReadOnlyList<Letter> Letters { get; }
    [Bind] public partial Letter Chosen { get; private set; }
    [Bind] public partial bool IsSending { get; private set; }

    /// <summary>The questions with their answers, and before them a notice if the form has one.</summary>
    [Bind] public IReadOnlyList<object> Rows => Chosen.Form.Notice.Length > 0 && Pages.Status.Length > 0 ? [new FormNotice(Chosen.Form.Notice), .. Chosen.Answers] : Chosen.Answers;
    /// <summary>
    /// False until some text is typed, as preselected options alone do not count, and false again
    /// while a request is under way.
    /// </summary>
    [Bind] public bool CanSend => Chosen.IsWritten && !IsSending;

    protected override void Present()
    {
        base.Present();
        Analytics.Send(new WindowShown());

        // The operator may have published the state of the servers only now that players have trouble.
        Pages.Load().Forget();
    }

    protected override void Dismiss()
    {
        base.Dismiss();
        Analytics.Send(new WindowHidden());
    }

    [Handler]
    private void Choose(Letter letter)
    {
        // Clears the mark of the letter chosen before, so that the marked letter and Chosen stay
        // the same one.
        foreach (var other in Letters)
            other.IsChosen = other == letter;

        Chosen = letter;
    }

    [Handler] private void ShowStatus() => NativePopups.ShowPage(Pages.Status);

    [Handler] private void Send() => SendLetter().Forget();

    private async Task SendLetter()
    {
        // Read before the await, so that the events for success and failure name the same form as
        // the request, even if the player chooses another letter meanwhile.
        var form = Chosen.Form.Number.ToString(CultureInfo.InvariantCulture);
        IsSending = true;
        Analytics.Send(new TicketRequest(form));
        try
        {
            await Tickets.CreateTicket(Chosen.Write());
            Analytics.Send(new TicketSent(form));
            Close();
            Wireframe.ShowMessage("support_sent", ToastMessageType.Confirmation);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Analytics.Send(new TicketFailed(form, failure.Message));
            Wireframe.ShowMessage("support_not_sent", ToastMessageType.Error);
        }
        finally
        {
            // Runs after success and failure alike, also for exceptions that the filter lets
            // through; otherwise CanSend would stay false.
            IsSending = false;
        }
    }

    [Sample] private static OperatorPages Sample() => new() { Pages = new SupportPages { Status = "https://example.org/status" } };

    [Sample] private static Action<HelpDeskViewController> SampleLetter() => static desk => desk.Choose(desk.Letters[^1]);

    [AnalyticsEvent("Vrel_CUSTOMER_SUPPORT_SHOW_SUPPORT_WINDOW_SUCCESS", IsTechnical = true)]
    private sealed record WindowShown;

    [AnalyticsEvent("Vrel_CUSTOMER_SUPPORT_HIDE_SUPPORT_WINDOW_SUCCESS", IsTechnical = true)]
    private sealed record WindowHidden;

    [AnalyticsEvent("Vrel_CUSTOMER_SUPPORT_SUBMIT_TICKET_REQUEST", IsTechnical = true)]
    private sealed record TicketRequest(string Form);

    [AnalyticsEvent("Vrel_CUSTOMER_SUPPORT_SUBMIT_TICKET_SUCCESS", IsTechnical = true)]
    private sealed record TicketSent(string Form);

    [AnalyticsEvent("Vrel_CUSTOMER_SUPPORT_SUBMIT_TICKET_FAILED", IsTechnical = true)]
    private sealed record TicketFailed(string Form, string Error);
}

/// <summary>A notice for players before they fill in a form.</summary>
/// <param name="Key">Key of the text.</param>
public sealed record FormNotice([property: Bind, TextKey] string Key);
