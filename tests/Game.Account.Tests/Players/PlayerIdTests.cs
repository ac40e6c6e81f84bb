using Game.Account.Players;

namespace Game.Account.Tests.Players;

public sealed class PlayerIdTests
{
    [Theory]
    [InlineData("0a1b2c3d-4e5f", "0a1b2c3d")]
    [InlineData("0a1b2c3D-4e5f", "")]
    [InlineData("0a1b2c3g-4e5f", "")]
    [InlineData("0a1b2c3", "")]
    [InlineData(null, "")]
    public void Short_ids_are_hexadecimal(string? id, string expected) => Assert.Equal(expected, PlayerIds.DisplayablePlayerId(id));

    [Fact]
    public void Who_has_no_id_gets_one_from_his_name()
    {
        Assert.Equal(PlayerIds.FakeDisplayablePlayerId("AnyPlayerName"), PlayerIds.FakeDisplayablePlayerId(""));
        Assert.NotEqual(PlayerIds.FakeDisplayablePlayerId("Ann"), PlayerIds.FakeDisplayablePlayerId("Bob"));
        Assert.True(PlayerIds.IsValidDisplayablePlayerID(PlayerIds.FakeDisplayablePlayerId("大家好啊")));
    }
}
