using Engine.Rendering;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Match.Animals;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Home;

public sealed class FirstAnimalTests : ScreenTest
{
    private const string ChangeChar = "metagame.playerHandler.changeChar";

    private int AnimalsInTheDark => Runtime.Scenes.FindAll<CharacterRenderer>().Count(static animal =>
    {
        var paint = new MaterialPropertyBlock();
        animal.Look.Body[0].GetPropertyBlock(paint);
        return paint.GetColor("_MixColor").A > 0;
    });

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

        // The animals that are not selected are darkened.
        Assert.Equal(0, AnimalsInTheDark);
        var fox = Runtime.Scenes.FindAll<Character3dView>().Single(static view => view.Character!.Key == "cat");
        new Finger(Runtime).Tap(fox);
        Wait(0.5);
        Assert.Equal(2, AnimalsInTheDark);
        Assert.True(Comes(() => Runtime.Get<AudioSystem>().IsPlaying("FoxVictory")));

        // A tap lets the animal greet and laugh, which is one sound. The others would greet from time to time.
        foreach (var other in Runtime.Scenes.FindAll<Character3dView>().Where(view => view != fox))
            other.SceneObject.SetActive(false);

        Wait(5);
        Runtime.Get<AudioSystem>().StopAll();
        new Finger(Runtime).Tap(fox);
        Assert.Equal(1, Runtime.Get<AudioSystem>().VoiceCount);

        // After a refusal the player can choose again.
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
