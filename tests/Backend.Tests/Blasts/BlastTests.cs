using Backend.Blasts;
using Backend.Hosting;
using Backend.Shop;
using Game.Account.Blasts;
using Game.Account.Characters;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Blasts;

public sealed class BlastTests : ServerTest
{
    private readonly StandInStore _store = new();
    /// <summary>
    /// Configure puts this prize on the board, so a test that wants another one sets it before its
    /// first Login.
    /// </summary>
    private Reward _jackpot = new() { Category = RewardCategory.Currency, Type = "soft", Amount = 1 };

    public BlastTests()
    {
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["blast_enabled"] = "true" } };
        Config.ConfigStore = new ConfigStore { Refund = new Refund { Map = { ["picks"] = 600 } } };
    }

    [Fact]
    public async Task Symbols_are_uncovered_by_who_has_paid_for_the_board_and_has_a_pick()
    {
        var ann = await Login();
        var blast = Assert.Single((await IBlasts.Over(ann).GetBlasts(new GetBlastsArgs())).Blasts);
        // No board has been entered yet, and the gems of a new player do not cover the entry cost
        // of 1000.
        await Refuses(() => Flip(1));
        await Refuses(Enter);

        await ann.Change(static account => account.Wallet.EarnGems(1500));
        var gems = await ann.Look(static account => account.Wallet.Gems);

        // The server ignores the price that the client sends.
        Assert.Equal(2u, (await Enter()).Picks);
        await Refuses(Enter);
        Assert.Equal(gems - 1000, await ann.Look(static account => account.Wallet.Gems));

        // The board starts with 2 picks. Slot 1 is refused the second time because it is already
        // uncovered, and 100 because there are 90 symbols. Neither refusal uses up a pick, or slot
        // 2 could not be flipped; slot 3 then finds none left.
        await Flip(1);
        await Refuses(() => Flip(1));
        await Refuses(() => Flip(100));
        await Flip(2);
        await Refuses(() => Flip(3));

        // With $$ single braces are plain JSON and double ones insert a value, here the id of the
        // account that gets the picks. The sale goes to the server directly and not over Ann's
        // connection.
        Assert.True(await Server.Settle(_store.Sell("picks", 600, $$"""{"o": "", "p": "{{ann.Id}}"}""")));
        await Flip(3);
        Wait(24 * 60 * 60);
        // The wait covers the 24 hours of the plan, and bought picks must outlive it: 5 from the
        // offer less 1 for slot 3 leave 4.
        Assert.Equal(4u, Assert.Single((await IBlasts.Over(ann).GetBlasts(new GetBlastsArgs())).Blasts).Picks);

        Task<EnterBoardResponse> Enter() => IBlasts.Over(ann).EnterBoard(new EnterBoardArgs { BlastId = blast.Id, BoardId = "1", TicketAmount = 0 });
        Task<BlastFlipSymbolAnswer> Flip(uint slot) => IBlasts.Over(ann).FlipSymbol(new BlastFlipSymbolArgs { BlastId = blast.Id, BoardId = "1", SlotIndex = slot });
    }

    [Fact]
    public async Task Who_has_not_heard_an_answer_asks_again_and_neither_pays_nor_shoots_twice()
    {
        var ann = await Login();
        var blast = Assert.Single((await IBlasts.Over(ann).GetBlasts(new GetBlastsArgs())).Blasts);
        // Enough for two entries, so paying twice would show in the balance and not end in a
        // refusal.
        await ann.Change(static account => account.Wallet.EarnGems(2500));
        var gems = await ann.Look(static account => account.Wallet.Gems);
        var entry = new EnterBoardArgs { BlastId = blast.Id, BoardId = "1" };
        // Both calls carry deed number 1, so the second counts as the same request and gets the
        // first answer again. Protobuf messages compare by content, which makes Equal a check of
        // the whole answer.
        Assert.Equal(await Over(1).EnterBoard(entry), await Over(1).EnterBoard(entry));
        Assert.Equal(gems - 1000, await ann.Look(static account => account.Wallet.Gems));

        var shot = new BlastFlipSymbolArgs { BlastId = blast.Id, BoardId = "1", SlotIndex = 5 };
        Assert.Equal(await Over(2).FlipSymbol(shot), await Over(2).FlipSymbol(shot));
        Assert.Equal(1u, await ann.Look(static account => BlastRules.Find(account)!.Picks));
        // A new deed number makes this a new request, and slot 5 is already uncovered.
        await Refuses(() => Over(3).FlipSymbol(shot));

        IBlasts Over(ulong deed) => IBlasts.Over(ann.As(new Deed(deed, Heard: 0, IsInDoubt: false)));
    }

    [Fact]
    public async Task The_grand_prize_is_the_one_that_was_shown_and_of_use()
    {
        Config.ConfigChars.Add(new ConfigCharacter { Id = "cat", Skins = { Skin(0), Skin(1), Skin(2) } });
        _jackpot = new Reward { Category = RewardCategory.Skin, Type = "locked" };
        var ann = await Login();
        var shown = await Show();
        // The planned type "locked" stands for a skin the player lacks. The server must settle on
        // a real one and show the same one when asked again.
        Assert.Equal(("cat", shown), ((await GetBlast()).Boards[0].Jackpot.Type, await Show()));

        await ann.Change(account => CharacterRules.EarnSkin(account, "cat", shown));
        // The cat's skins to be won are 1 and 2, so 3 - shown is the other one. Once both are
        // owned, the prize turns into 100 gems.
        Assert.Equal(3 - shown, await Show());
        await ann.Change(account => CharacterRules.EarnSkin(account, "cat", 3 - shown));
        Assert.Equal(100u, await Show());

        // Brings the wallet to exactly 1000, so that the entry leaves 0 and the 100 gems at the
        // end can come from the board alone.
        await ann.Change(static account => account.Wallet.EarnGems(1000 - account.Wallet.Gems));
        await IBlasts.Over(ann).EnterBoard(new EnterBoardArgs { BlastId = (await GetBlast()).Id, BoardId = "1" });
        await ann.Change(static account =>
        {
            // One pick for each of the 90 symbols, so the loop below surely reaches the prize. If
            // the board did not finish, slot 91 would be refused and end the loop with an error.
            BlastRules.Find(account)!.Picks = 90;
            account.Get<GetBlastsResponse>().Touch();
        });
        for (var slot = 1u; await ann.Look(static account => !BlastRules.Find(account)!.Finished); slot++)
            await IBlasts.Over(ann).FlipSymbol(new BlastFlipSymbolArgs { BlastId = (await GetBlast()).Id, BoardId = "1", SlotIndex = slot });

        Assert.Equal(100, await ann.Look(static account => account.Wallet.Gems));

        async Task<Blast> GetBlast() => Assert.Single((await IBlasts.Over(ann).GetBlasts(new GetBlastsArgs())).Blasts);
        async Task<uint> Show() => (await GetBlast()).Boards[0].Jackpot.Amount;
        static ConfigSkin Skin(uint id) => new() { Id = id, IsEnabledOnMetagameCycle = true };
    }

    [Fact]
    public async Task Who_gets_the_grand_prize_elsewhere_meanwhile_wins_another()
    {
        Config.ConfigChars.Add(new ConfigCharacter { Id = "cat", Skins = { Skin(0), Skin(1), Skin(2) } });
        _jackpot = new Reward { Category = RewardCategory.Skin, Type = "locked" };
        var ann = await Login();
        var blast = Assert.Single((await IBlasts.Over(ann).GetBlasts(new GetBlastsArgs())).Blasts);
        var shown = blast.Boards[0].Jackpot.Amount;
        await ann.Change(static account => account.Wallet.EarnGems(1000));
        await IBlasts.Over(ann).EnterBoard(new EnterBoardArgs { BlastId = blast.Id, BoardId = "1" });
        await ann.Change(account =>
        {
            // The skin is earned after the board was paid for and its prize shown, so the server
            // must look again at what is owned when the prize is won.
            CharacterRules.EarnSkin(account, "cat", shown);
            BlastRules.Find(account)!.Picks = 90;
            account.Get<GetBlastsResponse>().Touch();
        });
        for (var slot = 1u; await ann.Look(static account => !BlastRules.Find(account)!.Finished); slot++)
            await IBlasts.Over(ann).FlipSymbol(new BlastFlipSymbolArgs { BlastId = blast.Id, BoardId = "1", SlotIndex = slot });

        Assert.True(await ann.Look(account => CharacterRules.HasSkin(account, "cat", 3 - shown)));

        static ConfigSkin Skin(uint id) => new() { Id = id, IsEnabledOnMetagameCycle = true };
    }

    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with
    {
        Receipts = _store,
        Plans =
        [
            new BlastPlan
            {
                Hours = 24,
                Boards =
                {
                    new PlannedBoard
                    {
                        Board = new BlastBoard
                        {
                            EntryCostAmount = 1000,
                            InitialPicksAmount = 2,
                            NumberOfSymbols = 90,
                            Jackpot = _jackpot,
                            Offers = { new Product { Id = "more", BuyInfo = new BuyInfo { Type = "sku", Info = "picks" }, Rewards = { new Reward { Category = RewardCategory.BlastPick, Amount = 5 } } } },
                        },
                    },
                },
            },
        ],
    };
}
