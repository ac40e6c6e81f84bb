/*
 * Pins the binary form of a player profile to exact bytes and checks which values a profile built
 * from a sparse answer falls back to.
 */
using Game.Match.Animals;
using Game.Match.Players;
using Game.Testing;
using Protos;

namespace Game.Match.Tests.Players;

public sealed class PlayerProfileTests : RuntimeTest
{
    [Fact]
    public void Stands_on_the_wire_byte_by_byte()
    {
        var profile = new PlayerProfile(
            name: null, playerId: "p1", characterKey: "cat", league: 2, mmr: -1, score: 300, charScore: 40, characterLevel: 5, stickerDeck: ["ä"],
            isSubscriber: true, items: new PlayerProfileItems { Items = { new PlayerProfileItem { Key = "hat", Level = 3 } } },
            skinId: 1, abTest: 7, prestigeTitle: PrestigeTitle.GrandMaster2, clanName: "", loadoutSize: 3, gemBalance: -9);

        // Numbers stand low byte first: 300 is 0x12C and becomes 2C010000. A text is preceded by
        // two bytes that hold its UTF-8 length plus one, so "p1" gets 0300, the two bytes of "ä"
        // also get 0300, an empty text 0100 and null 0000.
        var expected = string.Concat(
            "0000", "0300 7031", "0400 636174", "0300 7031",                        // no name, the player's own team
            "02000000", "FFFFFFFF", "2C010000", "28000000", "05000000",
            "01 0300 C3A4", "01",
            "0A 0A07 0A03 686174 1003",                                             // the items' own encoding
            "01000000", "07000000", "02000000",
            "0100", "03000000", "01", "0000", "01",
            "00", "F7FFFFFF", "01", "28000000", "0800 64656661756C74").Replace(" ", "", StringComparison.Ordinal);
        var bytes = profile.GetProfileData();
        Assert.Equal(expected, Convert.ToHexString(bytes.Data));

        var read = new PlayerProfile(bytes);
        Assert.Null(read.Name);
        Assert.Equal(new CharacterId("cat", 1), read.CharacterId);
        Assert.True(read.HasItem("hat"));
        // Writing the read profile once more also compares the fields that have no assertion of
        // their own.
        Assert.Equal(bytes.Data, read.GetProfileData().Data);
    }

    [Fact]
    public void An_answer_without_details_gets_defaults()
    {
        // The answer sets no team, so the team has to fall back to the player's id.
        var profile = new PlayerProfile(new GetPlayerProfileAnswer { Id = "p1", ActiveCharScore = 12 });

        Assert.Equal("p1", profile.TeamId);
        Assert.Equal(12, profile.MatchMakerCharScore);
        Assert.Equal("default", profile.GameModeSlotsGroup);
        Assert.Equal(["default_type0", "default_type1", "default_type2"], profile.StickerDeck);
        Assert.Empty(profile.Items.Items);
    }
}
