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
    [InlineData("Sh1t")]
    public async Task Names_can_be_shown_anywhere(string name) => await Refuse(await Login(), name, "QOR-422");

    [Fact]
    public async Task Who_has_a_name_that_nobody_may_have_any_more_gets_another_one_and_can_choose()
    {
        var ann = await Login();
        await Rename(ann, "Ann");
        await ann.Change(static account =>
        {
            account.Player.Data.Name = "Sh1t";
            account.Player.Data.Gems = 50;
            account.Player.Touch();
        });
        var again = await Login(ann.Welcome.Token);
        Assert.True(again.Welcome.DataPlayer.NameSanitized && NameRules.IsRandomName(again.Welcome.DataPlayer.Name));

        await Rename(again, "Anna");
        Assert.False((await Login(ann.Welcome.Token)).Welcome.DataPlayer.NameSanitized);
    }

    private static Task Rename(TestPlayer player, string name) => IPlayers.Over(player).ChangeName(new DefaultArgs { Parameter = name });

    private static async Task Refuse(TestPlayer player, string name, string code) =>
        Assert.Equal(code, (await Assert.ThrowsAsync<RequestException>(() => Rename(player, name))).Code);
}
