/*
 * Watches the crossing between two pages, during which a picture of the old page covers the new
 * one until that has something to show. The profile page serves as the slow one: its request hangs
 * on _answer, which a test completes when it likes or not at all. The constructor brings the
 * player home first, then each test opens pages and reads IsCovered and IsOver.
 */
using Engine.Rendering;
using Game.Account.Routes;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.Navigation;

public sealed class CrossingTests : ScreenTest
{
    private const string Profile = "metagame.playerHandler.getMetagamePlayerProfile";

    private readonly TaskCompletionSource<IMessage> _answer = new();

    public CrossingTests()
    {
        _ = Account;
        Answer(Profile, _answer.Task);
        Runtime.Get<SceneWireframe>().PresentRootViewController(new NavigationViewController());
        Runtime.Get<Menus>().GoHome();
        Wait(0.6);
        // Comes last, when home has settled, so the first picture it copies is one of the home
        // page.
        Runtime.Set<IRenderDevice>(new Painter());
    }

    private Screens Screens => Runtime.Get<Screens>();

    /// <summary>Whether the picture of the old page covers the new page.</summary>
    private bool IsCovered => Runtime.Scenes.FindAll<Crossing>().Any(static crossing => crossing.GetComponent<Camera>()!.CoversScreen);

    /// <summary>
    /// Stricter than not being covered: the crossing may stop covering the screen a little before
    /// it is gone.
    /// </summary>
    private bool IsOver => !Runtime.Scenes.FindFirst<Crossing>().Exists();

    /// <summary>
    /// With 0 the answer is there at once, with 0.3 it comes while the old page still covers, and
    /// with 5 it never comes within the test.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.3)]
    [InlineData(5)]
    public void The_page_before_stays_in_sight_until_there_is_something_to_show_but_not_for_long(double secondsToAnswer)
    {
        Screens.Open<PlayerProfileViewController>(ProfileSamples.Id).Forget();
        if (secondsToAnswer > 0)
        {
            // At 5 this waits 0.55 seconds, when the old page must still be in sight. A tenth
            // later the cover has to be gone even without an answer.
            Wait(Math.Min(secondsToAnswer, 0.55));
            Assert.True(IsCovered);
            // Nothing can be tapped as long as the old page is shown.
            Assert.Empty(Buttons);
        }

        if (secondsToAnswer < 1)
            _answer.SetResult(new GetMetagamePlayerProfileAnswer { Code = QuenzaCodes.Ok, MetagamePlayerProfile = ProfileSamples.Describe() });

        Wait(0.1);
        Assert.False(IsCovered);
        Assert.NotEmpty(Buttons);
        Wait(0.15);
        Assert.True(IsOver);
    }

    [Fact]
    public void Who_goes_back_while_a_page_waits_is_back_at_once()
    {
        Screens.Open<PlayerProfileViewController>(ProfileSamples.Id).Forget();
        Wait(0.1);
        GoBack();
        On<MainMenuController>();
        // There is no wait after the back key, so the crossing must end immediately.
        Assert.True(IsOver);
    }

    [Fact]
    public void What_opens_on_a_page_that_waits_can_be_seen_and_answered()
    {
        Screens.Open<MenusTests.Counter>().Forget();
        Screens.Open<PlayerProfileViewController>(ProfileSamples.Id).Forget();
        var question = Screens.Open<ScreensTests.Question>("Sure?");
        Wait(0.3);
        Assert.True(IsCovered);
        var crossing = Runtime.Scenes.FindFirst<Crossing>()!.GetComponent<Camera>()!;
        // The picture lies below the question, or players would have to answer something they
        // can't see.
        Assert.True(crossing.Depth < Top!.View()!.GetDepth());
        GoBack();
        Assert.True(question.IsCompleted);
    }

    [Fact]
    public void Behind_a_loading_screen_no_old_page_waits_to_come_back()
    {
        Screens.Open<PlayerProfileViewController>(ProfileSamples.Id).Forget();
        Wait(0.1);
        Runtime.Get<SceneWireframe>().PresentLoadingView("test");
        Wait(0.1);
        // No answer has come, so it is the loading screen that ends the crossing.
        Assert.True(IsOver);
        Runtime.Get<SceneWireframe>().DismissLoading("test");
    }

    /// <summary>A render device that draws nothing, but lets the screen be copied.</summary>
    private sealed class Painter : IRenderDevice
    {
        public string Name => "";
        public string Vendor => "";
        public string Version => "";

        /// <summary>
        /// Claims success without drawing, which is enough for a crossing to begin.
        /// </summary>
        public bool CopyScreen(RenderTexture target) => true;
        public byte[] ReadPixels(RenderTexture? source) => [];

        public void Draw(RenderFrame frame)
        {
        }

        public void WarmUp(Material material)
        {
        }
    }
}
