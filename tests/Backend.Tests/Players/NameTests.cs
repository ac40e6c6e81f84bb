using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Players;

public sealed class NameTests : ServerTest
{
    public NameTests() => Config.ConfigPlayer = new ConfigPlayer { ChangeNameCosts = { new BuyInfo(), new BuyInfo { Price = 50 } }, ChangeNameCooldown = 60 };

    [Fact]
    public async Task The_first_change_is_free_and_the_next_costs_gems_and_patience()
    {
        var ann = await Login();
        await ann.Change(static account =>
        {
            account.Player.Data.Gems = 70;
            account.Player.Touch();
        });

        await Rename(ann, "Ann");
        await Refuse(ann, "Anna", QuenzaCodes.PreconditionFailed);
        Wait(seconds: 60);
        await Rename(ann, "Anna");
        Wait(seconds: 60);
        await Refuse(ann, "Hannah", QuenzaCodes.PreconditionFailed);
        Assert.Equal(("Anna", 20), await ann.Look(static account => (account.Player.Data.Name, account.Player.Data.Gems)));
    }

    [Theory]
    [InlineData("")]
    [InlineData(" Ann")]
    [InlineData("Ann\n")]
    [InlineData("<b>Ann")]
    [InlineData("Ann of the hills")]
    public async Task Names_can_be_shown_anywhere(string name) => await Refuse(await Login(), name, "QOR-422");

    private static Task Rename(TestPlayer player, string name) => IPlayers.Over(player).ChangeName(new DefaultArgs { Parameter = name });

    private static async Task Refuse(TestPlayer player, string name, string code) =>
        Assert.Equal(code, (await Assert.ThrowsAsync<RequestException>(() => Rename(player, name))).Code);
}
