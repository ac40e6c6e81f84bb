using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Home;

public sealed class FirstAnimalTests : ScreenTest
{
    private const string ChangeChar = "metagame.playerHandler.changeChar";

    [Fact]
    public async Task Players_begin_with_the_animal_that_they_like()
    {
        var answers = new Queue<string>([QuenzaCodes.Internal, QuenzaCodes.Ok]);
        Account.Inventory.Data.Characters.Add(new DataCharacter { Id = "gorilla", IsUnlocked = true });
        Runtime.Get<SampleServer>().Answer(ChangeChar, _ => answers.Dequeue() is QuenzaCodes.Ok ? new DefaultAnswer { Code = QuenzaCodes.Ok } : throw new RequestException(QuenzaCodes.Internal));
        var screen = Open<OnboardingSelectCharacterViewController>(Account);
        Assert.Equal(TutorialConstants.InitialCharacters.Order(), screen.Starters.Select(static starter => starter.Animal.Key).Order());
        GoBack();
        On<OnboardingSelectCharacterViewController>();

        // A refusal leaves nobody without an animal.
        screen.Starters.Single(static starter => starter.Animal.Key == "cat").IsSelected = true;
        Wait(0.1);
        Tap("That one!");
        On<GenericPopupViewController>();
        GoBack();
        Assert.False(screen.Choice.IsCompleted);

        Tap("That one!");
        Assert.Equal("cat", await screen.Choice);
        Assert.Equal("cat", Account.Inventory.Data.SelectedCharId);
        Assert.Equal(["cat"], Account.Inventory.Data.Characters.Select(static character => character.Id));
    }
}
