/*
 * Checks that the prize of a spin whose answer never reached the client is paid out after the next
 * login, and only once. A second client of the same player uses up ticket "b" on the server, and
 * then the first client, by now disconnected, asks for the same spin. Its request stays open until
 * LogInAgain and must then bring the prize that was already drawn.
 */
using Backend.Hosting;
using Backend.SpinWheels;
using Backend.Web;
using Game.Account.Connection;
using Game.Account.SpinWheels;
using Game.Metagame.Connection;
using Game.Metagame.SpinWheels;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Tests.SpinWheels;

public sealed partial class SpinWheelPlayTests : BothSidesTest
{
    /// <summary>
    /// The only wedge makes each spin win 30 coins, so the test can count on exact sums.
    /// </summary>
    private const string Wheels = """{"groups": [{"free_ticket_hours": 24, "wheels": {"id": "1", "manual": true, "wheels": [{"id": "11", "wedges": [{"weight": 1, "reward": {"category": "coins", "quantity": 30}}]}]}}]}""";

    [Dependency] private static partial ILogin Logins { get; }
    [Dependency] private static partial MetagameSpinWheelClient Client { get; }

    public SpinWheelPlayTests() => Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["liveops_spin_wheel_enabled"] = "true" } };

    [Fact]
    public void A_prize_whose_answer_was_lost_comes_with_the_next_connection_and_once()
    {
        Login();
        Look(static account =>
        {
            // Two tickets: "a" for a plain spin that shows the normal course, "b" for the one
            // whose answer is lost.
            account.Get<SpinWheelsRecord>().Replace(new SpinWheelsRecord { Tickets = { new WheelTicket { Id = "a", GroupId = "1", WheelId = "11" }, new WheelTicket { Id = "b", GroupId = "1", WheelId = "11" } } });
            return true;
        });
        var gold = Account.Wallet.Gold;
        Assert.Equal(30u, Wait(Client.Spin(Describe("a"))).Answer.Reward.Amount);
        Assert.Equal(gold + 30, Account.Wallet.Gold);
        Agree();

        // Another client of the same player spins and hears the answer. Its login ends the first client's connection.
        var other = Connect();
        Wait(ILogin.Over(other).Authenticate(new AuthenticatePlayerArgs { AccessToken = Token }));
        Wait(ISpinWheels.Over(other).SpinWheel(Describe("b")));
        var client = Runtime.Get<IMetagameClient>();
        Until(() => !client.IsConnected);
        // Cleared here so that the value true at the end can only come from the repeated spin.
        PlayerPreferences.HasPendingLiveopsSpinReward = false;
        var spin = Client.Spin(Describe("b"));
        // Ten frames without a connection must neither finish the spin nor make it fail.
        Frames(10, seconds: 0);
        Assert.False(spin.IsCompleted);

        LogInAgain();
        Assert.Equal(30u, Wait(spin).Prize.Rewards.Single().Amount);
        // 60 is 30 for each ticket. Had the repeated request for "b" been paid as a new spin, it
        // would be 90.
        Assert.Equal((gold + 60, true), (Account.Wallet.Gold, PlayerPreferences.HasPendingLiveopsSpinReward));
        Agree();
    }

    /// <summary>
    /// Serves the wheels from memory and answers null for other file names.
    /// </summary>
    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Files = new EditedFiles("none", static name => name == SpinWheelBook.File ? System.Text.Encoding.UTF8.GetBytes(Wheels) : null) };

    /// <summary>
    /// The ids match those in Wheels. The trace is the ticket itself, so both clients send the same
    /// request for "b".
    /// </summary>
    private static LiveopsSpinWheelArgs Describe(string ticket) => new() { GroupedWheelID = 1, WheelID = 11, TicketID = ticket, TraceID = ticket };
}
