using Game.Account.Configuration;
using Game.Account.RemoteActions;
using Protos;

namespace Game.Account.Tests.RemoteActions;

public sealed class AccountFieldsTests
{
    private readonly PlayerAccount _account = new(new MetagameConfigCollection(new ConfigGameInfo(), 0));
    private readonly AccountFields _fields;

    public AccountFieldsTests()
    {
        _fields = new AccountFields(_account, static () => 1000);
        _account.Inventory.Replace(new DataInventory
        {
            SelectedCharId = "fox",
            Characters = { new DataCharacter { Id = "fox", IsUnlocked = true, Trophies = 12, Skins = { 3, 7 } }, new DataCharacter { Id = "owl", Trophies = 5, Skins = { 1 } } },
        });
    }

    [Theory]
    [InlineData(90, 2)]
    [InlineData(150, 2)]
    [InlineData(210, 4)]
    public void Minutes_that_an_event_has_left_are_rounded_to_even(int seconds, double minutes)
    {
        Assert.Equal((null, -1.0, -1.0), (Fetch("player.eventRemainingTime"), Fetch("player.energyAmount"), Fetch("player.accumulatedEventPoints")));
        _account.Events.Replace(new DataEvents { Events = { new Event { Id = "e", Type = "event_single", EndsAt = 1000 + (ulong)seconds, Score = 3 } } });
        Assert.Equal((minutes, 0.0, 3.0), (Fetch("player.eventRemainingTime"), Fetch("player.energyAmount"), Fetch("player.accumulatedEventPoints")));
    }

    [Fact]
    public void Animals_are_known_once_the_player_has_them()
    {
        Assert.Equal(("fox", 12.0), (Fetch("player_char.selected.name"), Fetch("player_char.selected.trophies")));
        Assert.Equal("fox", string.Join(' ', _fields.FetchArray("player_inventory.characters")!));

        // The owl's skin waits for the owl. Offers must not sell it again.
        Assert.Equal("skin_fox_3 skin_fox_7 skin_owl_1", string.Join(' ', _fields.FetchArray("player_inventory.skins")!));
        Assert.Equal("fox", ((DataCharacter)_fields.AutoFetch("char_fox2")!).Id);
        Assert.Equal((null, null, null, null), (_fields.AutoFetch("char_"), _fields.AutoFetch("char_cat"), _fields.AutoFetch("char_owl"), _fields.Fetch("Player_char.selected.name")));
    }

    private object? Fetch(string name) => _fields.Fetch(name)?.Value;
}
