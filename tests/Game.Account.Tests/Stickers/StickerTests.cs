/*
 * Checks when StickerRules lets a sticker onto a character's deck and what its calls report back.
 * xUnit builds a new instance for each case, so the account starts without the character or
 * stickers of the case before. A case first earns the character, since Swap works on that
 * character's deck, then earns stickers, swaps, and reads the deck back through
 * CharacterRules.Find.
 */
using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Account.Routes;
using Game.Account.Stickers;
using Protos;

namespace Game.Account.Tests.Stickers;

public sealed class StickerTests
{
    /// <summary>
    /// The configuration is taken at time 100, which is below the 500 that "later" has in
    /// IsDisabled, and the swap to that sticker is expected to fail.
    /// </summary>
    private readonly PlayerAccount _account = new(new MetagameConfigCollection(
        new ConfigGameInfo
        {
            ConfigSticker = new ConfigSticker
            {
                DefaultStickerDeck = { "laugh", "peace" },
                Stickers =
                {
                    new Sticker { Key = "laugh" },
                    new Sticker { Key = "peace" },
                    new Sticker { Key = "party", Category = StickerCategory.Community },
                    new Sticker { Key = "later", IsDisabled = 500 },
                    new Sticker { Key = "cat_skin0_type1", Category = StickerCategory.Character },
                    new Sticker { Key = "frog_skin0_type1", Category = StickerCategory.Character },
                },
            },
        },
        now: 100));

    [Theory]
    [InlineData("laugh", "party", true)]
    [InlineData("laugh", "cat_skin0_type1", true)]
    [InlineData("laugh", "frog_skin0_type1", false)]
    [InlineData("laugh", "peace", false)] // in the deck already
    [InlineData("laugh", "later", false)]
    [InlineData("party", "cat_skin0_type1", false)]
    [InlineData("laugh", "unknown", false)]
    public void A_deck_takes_the_stickers_that_its_character_can_use(string from, string to, bool isTaken)
    {
        CharacterRules.Earn(_account, "cat", 1);
        // Going through the whole configured list keeps missing ownership from being the cause of
        // a refusal, so that the category, the deck or the key decides.
        foreach (var sticker in _account.Config.Source.ConfigSticker.Stickers)
            StickerRules.Earn(_account, sticker.Key);

        var refusal = Record.Exception(() => StickerRules.Swap(_account, "cat", from, to));

        Assert.Equal(isTaken, refusal == null);
        // A swap keeps the position: laugh to party gives party, peace. A refused one must leave
        // the default deck as it was.
        Assert.Equal(isTaken ? [to, "peace"] : ["laugh", "peace"], CharacterRules.Find(_account, "cat")!.StickerDeck);
    }

    [Fact]
    public void Only_owned_stickers_get_onto_a_deck()
    {
        CharacterRules.Earn(_account, "cat", 1);
        StickerRules.Earn(_account, "laugh");

        Assert.Throws<RequestException>(() => StickerRules.Swap(_account, "cat", "laugh", "party"));
        // Earn answers false for a sticker already owned, and See answers true only the first
        // time.
        Assert.False(StickerRules.Earn(_account, "laugh"));
        Assert.True(StickerRules.See(_account, "laugh"));
        Assert.False(StickerRules.See(_account, "laugh"));
    }
}
