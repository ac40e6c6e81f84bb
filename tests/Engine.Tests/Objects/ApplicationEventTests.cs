/*
 * Checks which components hear of focus, pause and quitting, by letting two hearers write into one
 * shared list and comparing its order.
 */
namespace Engine.Tests.Objects;

public sealed class ApplicationEventTests : RuntimeTest
{
    [Fact]
    public void EveryComponentThatIsAwakeHearsWhatHappensToTheProgram()
    {
        var calls = new List<string>();
        var hearer = Create<Hearer>();
        hearer.Calls = calls;
        var asleep = Create<Hearer>();
        asleep.Calls = calls;
        asleep.SceneObject.SetActive(false);

        Runtime.SetFocused(false);
        Assert.False(Runtime.IsPaused);
        Runtime.SetPaused(true);
        // Disabling the component does not silence it: it still hears the resume and the quit.
        // Only the hearer on the inactive object stays out of the list, and the second Quit adds
        // nothing.
        hearer.Enabled = false;
        Runtime.SetPaused(false);
        Runtime.Quit();
        Runtime.Quit();
        Assert.Equal(["focus False", "pause True", "pause False", "quit"], calls);
        Assert.True(Runtime.IsQuitting);
    }

    private sealed class Hearer : Behaviour
    {
        public List<string> Calls { get; set; } = [];

        protected override void OnApplicationPause(bool paused) => Calls.Add($"pause {paused}");
        protected override void OnApplicationFocus(bool focused) => Calls.Add($"focus {focused}");
        protected override void OnApplicationQuit() => Calls.Add("quit");
    }
}
