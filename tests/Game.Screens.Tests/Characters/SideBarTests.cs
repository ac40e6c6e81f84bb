using Game.Account.Characters;
using Game.Screens.Characters;
using Protos;

namespace Game.Screens.Tests.Characters;

public sealed class SideBarTests : ScreenTest
{
    [Fact]
    public void Who_cannot_take_an_animal_along_may_try_again()
    {
        var isRefused = true;
        Answer("metagame.playerHandler.changeChar", _ => isRefused ? throw new Account.Routes.RequestException("QOR-412", "not now") : new DefaultAnswer());
        Open<CharacterStatsSideBarViewController>(new CharacterDetails("lion"));
        Tap("Choose");
        On<CharacterStatsSideBarViewController>();

        isRefused = false;
        CharacterRules.Select(Account, "cat");
        Tap("Choose");
        Assert.Equal("lion", Account.Inventory.Data.SelectedCharId);
        Assert.IsNotType<CharacterStatsSideBarViewController>(Top);
    }
}
