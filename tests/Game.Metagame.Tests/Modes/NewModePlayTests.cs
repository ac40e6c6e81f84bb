using Backend.Hosting;
using Backend.Modes;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Metagame.Modes;
using Game.Metagame.Teams;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Modes;

public sealed partial class NewModePlayTests : BothSidesTest
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial MetagameTeamClient Client { get; }

    public NewModePlayTests() => Config.ConfigGameMode = new ConfigGameMode
    {
        Slots =
        {
            new GameModeSlot { Key = "1_solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = 4 } } },
            new GameModeSlot
            {
                Key = "2_duo",
                Cycle = new GameModeSlotCycle { Interval = 7200, Duration = 3600 },
                GameModes = { new DataGameMode { Key = "duo", TeamSize = 2, TotalTeams = 4 } },
            },
            new GameModeSlot { Key = "3_trio", Requirements = new GameModeRequirements { MinLeague = 5 }, GameModes = { new DataGameMode { Key = "trio", TeamSize = 3, TotalTeams = 4 } } },
        },
    };

    [Fact]
    public void A_mode_pays_the_first_time_that_a_player_uncovers_it()
    {
        Login();
        WaitForTurn();
        var gold = Account.Wallet.Gold;
        Assert.Equal(50u, Wait(Client.RevealGameMode("duo")).Rewards.Single().Amount);
        Frames(1, seconds: 7200);
        Assert.Empty(Wait(Client.RevealGameMode("duo")).Rewards);
        Assert.Equal(gold + 50, Account.Wallet.Gold);
        Agree();
    }

    /// <summary>The player has played the mode in a friend's team or on another device.</summary>
    [Fact]
    public void A_mode_that_needs_no_uncovering_any_more_pays_as_well()
    {
        Login();
        WaitForTurn();
        var (gold, schedule) = (Account.Wallet.Gold, Runtime.Get<GameModeSchedule>());
        var duo = schedule.FindOpen(GameModeType.Duo)!;
        Assert.Equal(GameModeTag.New, schedule.GetGameModeTag(duo));
        Wait(Client.Uncover(duo));
        Assert.Null(schedule.GetGameModeTag(duo));
        Assert.Equal(gold + 50, Account.Wallet.Gold);
        Assert.Empty(Wait(Client.RevealGameMode("duo")).Rewards);
        Agree();
    }

    [Fact]
    public void Altered_programs_are_paid_for_no_other_mode()
    {
        Login();
        Assert.Empty(Wait(Client.RevealGameMode("solo")).Rewards);
        Assert.Throws<RequestException>(() => Wait(Client.RevealGameMode("trio")));
        Agree();
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Plans = [JsonParser.Default.Parse<NewModePlan>(Assets.LoadText("new-modes"))] };

    private void WaitForTurn() => Frames(1, seconds: (int)(7200 - Now % 7200));
}
