/*
 * Lets players store as much as they can, as orders in a shop and as support tickets, and checks
 * that the server refuses in time. Order and Write send one item each and turn a refusal into a
 * result that the tests can count or compare. The last test also measures the file of the
 * accounts, which needs the server to be stopped first.
 */
using Backend.Hosting;
using Backend.Shop;
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Support;
using Protos;

namespace Backend.Tests.Attacks;

/// <summary>An attacker wants to fill the disk with everything that the server stores for players.</summary>
public sealed class DiskAttackTests : AttackTest
{
    private const int Players = 50;
    /// <summary>
    /// In kilobytes, the unit of Size.
    /// </summary>
    private const int Megabyte = 1024;

    private readonly StandInStore _store = new();

    public DiskAttackTests() => Config.ConfigStore = new ConfigStore { Refund = new Refund { Map = { ["gems"] = 600 } } };

    [Fact]
    public async Task Orders_are_for_what_is_sold_and_not_too_many()
    {
        var player = await LogIn(Attacker);
        Assert.Equal(QuenzaCodes.NotFound, await Order(player, new string('x', 60_000)));
        // Ten orders pass at once and the eleventh is refused; after 6 seconds there is room for
        // another one.
        for (var i = 0; i < 10; i++)
            Assert.Equal("", await Order(player, "gems"));

        Assert.Equal(QuenzaCodes.TooMany, await Order(player, "gems"));
        Wait(seconds: 6);
        Assert.Equal("", await Order(player, "gems"));
    }

    /// <summary>Each single player stays within the limits.</summary>
    [Fact]
    public async Task Many_players_of_one_address_write_little_together()
    {
        var players = new List<ClientConnection>();
        for (var i = 0; i < Players; i++)
            players.Add(await LogIn(Attacker));

        var letters = 0;
        foreach (var player in players)
        {
            for (var letter = 0; letter < 10; letter++)
                letters += await Write(player) ? 1 : 0;
        }

        // 50 players try 10 tickets each, 500 in all, and at most 125 may pass. The lower bound
        // shows that the limit does not silence the address altogether.
        Assert.InRange(letters, 10, Players * 10 / 4);
        Assert.True(await Write(await LogIn(Neighbour)));

        // The file has its final size only after the server has ended.
        await Stop();
        Assert.InRange(Size, 1, Megabyte);
    }

    /// <summary>
    /// The base method must be called as well, since it sets the limits and collects the warnings.
    /// </summary>
    private protected override AccountServerOptions Configure(AccountServerOptions options) => base.Configure(options) with { Receipts = _store };

    private static async Task<string> Order(ClientConnection player, string sku)
    {
        try
        {
            await IPlayStore.Over(player).Order(new PlayOrder { Sku = sku, Price = 600, ExtendInfo = """{"o": ""}""" });
            return "";
        }
        catch (RequestException refusal)
        {
            return refusal.Code;
        }
    }

    private static async Task<bool> Write(ClientConnection player)
    {
        var ticket = new SupportTicket();
        // 20 fields of 1000 letters make 20,000 for each ticket, so all 500 tickets would hold ten
        // million.
        for (var i = 0; i < 20; i++)
            ticket.Fields[i] = new string('x', 1000);

        try
        {
            await ISupportTickets.Over(player).CreateTicket(ticket);
            // Only TooMany counts as a refusal; any other one passes the filter and fails the
            // test.
            return true;
        }
        catch (RequestException refusal) when (refusal.Code == QuenzaCodes.TooMany)
        {
            return false;
        }
    }
}
