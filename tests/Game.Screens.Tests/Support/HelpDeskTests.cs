/*
 * Fills in the help desk's form as a player would and checks what reaches the ticket service,
 * which is the test class itself: CreateTicket keeps the ticket and succeeds or fails according to
 * _isOpen. The second test checks that the link to the server status follows both the chosen topic
 * and the page the operator supplies.
 */
using Game.Account.Routes;
using Game.Account.Support;
using Game.Screens.Support;
using Protos;

namespace Game.Screens.Tests.Support;

public sealed class HelpDeskTests : ScreenTest, ISupportTickets
{
    private SupportTicket? _sent;
    private bool _isOpen = true;

    [Fact]
    public void A_letter_says_what_was_chosen_and_written()
    {
        Open<SupportInfoPopupViewController>();
        Runtime.Set<ISupportTickets>(this);
        Tap("Write to us");
        Tap("Another player");
        Tap("A bug");
        // Sending is not possible until a kind of bug has been chosen.
        Assert.False(CanTap("Send"));
        Tap("Clans");
        Write("answer", "yesterday");
        _isOpen = false;
        Tap("Send");
        // The service refused the ticket, so the form has to stay open. The second Send then works
        // without writing anything again.
        Assert.IsType<HelpDeskViewController>(Top);

        _isOpen = true;
        Tap("Send");
        On<SupportInfoPopupViewController>();
        Assert.Equal(13384396719633, _sent!.Form);
        // The test never touches the last two fields, so they carry what the form fills in by
        // itself.
        Assert.Equal(
            [(13265149769745, "bug_clan"), (13331346209041, "yesterday"), (13279795529745, "frequency_once"), (13255012147345, "")],
            _sent.Fields.Select(static field => (field.Key, field.Value)));
    }

    /// <summary>The notice belongs to the form about crashes and lag, and needs a page of the server's operator.</summary>
    [Theory]
    [InlineData("https://example.org/status")]
    [InlineData("")]
    public void Who_writes_about_lag_finds_the_state_of_the_servers(string page)
    {
        Open<SupportInfoPopupViewController>();
        var pages = new OperatorPages();
        Runtime.Set(pages);
        Tap("Write to us");
        Tap("Crashes and lag");
        Assert.False(Shows("Server status"));

        // The server's answer arrives while the form is open.
        pages.Pages = new SupportPages { Status = page };
        Wait(0.1);
        // An empty address counts as no page, and the button stays away.
        Assert.Equal(page.Length > 0, Shows("Server status"));
        Tap("A bug");
        Assert.False(Shows("Server status"));
    }

    Task<DefaultAnswer> ISupportTickets.CreateTicket(SupportTicket ticket)
    {
        _sent = ticket;
        return _isOpen ? Task.FromResult(new DefaultAnswer()) : Task.FromException<DefaultAnswer>(new RequestException(QuenzaCodes.Unknown));
    }
}
