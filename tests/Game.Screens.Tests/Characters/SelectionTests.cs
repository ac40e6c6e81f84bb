using Game.Account.Characters;
using Game.Screens.Characters;
using Game.Screens.Home;
using Protos;

namespace Game.Screens.Tests.Characters;

public sealed class SelectionTests : ScreenTest
{
    [Fact]
    public void Players_look_around_and_come_back_to_whom_they_looked_at()
    {
        var menu = Open<SelectionMenuController>();
        Assert.Equal("cat", menu.Front!.Id);

        Tap("Gorilla");
        Assert.Equal("gorilla", menu.Front.Id);

        Tap("Gorilla");
        On<CharacterStatsSideBarViewController>();
        See("Gorilla", "Health");
        GoBack();
        On<SelectionMenuController>();
        Assert.Equal("gorilla", menu.Front.Id);
    }

    [Fact]
    public void Only_an_animal_that_one_has_comes_along()
    {
        var menu = Open<SelectionMenuController>();
        Find<CharSelector>("ring").SetSelectedChar("wolf");
        Wait(0.1);
        Assert.False(Shows("Choose"));

        Find<CharSelector>("ring").SetSelectedChar("lion");
        Wait(0.1);
        Tap("Choose");
        WaitFor<MainMenuController>();
        Assert.Equal("lion", Account.Inventory.Data.SelectedCharId);
        Assert.Equal("lion", menu.Front!.Id);
    }

    [Fact]
    public void Treats_win_an_animal_over()
    {
        Answer("metagame.characterHandler.unlockCharacter", _ => new DefaultAnswer { Code = "QOR-200" });
        Open<SelectionMenuController>();
        CharacterRules.EarnTreats(Account, "wolf", 500);
        Find<CharSelector>("ring").SetSelectedChar("wolf");
        Wait(0.1);

        Tap("Win over");
        Assert.True(CharacterRules.Has(Account, "wolf"));
        See("Choose");
    }
}
