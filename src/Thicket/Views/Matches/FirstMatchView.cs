using Engine.Input;
using Engine.Rendering;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Platform.Loading;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Tutorials;
using Thicket.Roles;
using MatchType = Game.Match.Flow.MatchType;

namespace Thicket.Views;

/// <summary>Follows somebody who learns the game to one of its steps: "FirstMatch.Weapons", "FirstMatch.Heal.3" three seconds after that has begun, "FirstMatch.Heal.3.Touch" for fingers.</summary>
[View]
internal sealed class FirstMatchView : IView
{
    private const string Prefix = "FirstMatch";
    private const string Mode = "onboarding";
    private const float Step = 1f / 30;
    private const float LongestMatch = 400;

    public static bool Show(string name)
    {
        if (name.Split('.') is not [var prefix, .. var words] || !prefix.Equals(Prefix, StringComparison.OrdinalIgnoreCase))
            return false;

        var runtime = Runtime.Current;
        var device = runtime.Find<IRenderDevice>();
        runtime.Set<IRenderDevice>(new NullRenderDevice());
        runtime.Set(MatchTransport.Create());
        runtime.Set(new MatchExit());
        SampleScreens.LogIn();
        runtime.Get<InputState>().IsTouchUsed = words.Contains("Touch", StringComparer.OrdinalIgnoreCase);
        var server = new GameNetworkServer(LocalMetagame.CreateCluster(Mode), new QuenzaRoomRemote());
        var player = new GameNetworkClientLocal(LocalMetagame.CreatePlayer(RoleOptions.Read(["--animal", "fox"], hasHost: false)!)!);
        var match = MatchProgram.CreateFactory(new LoadProgressMap()).CreateLocalMatch(server, player, Mode, MatchType.TutorialOnboarding);
        while (!match.IsCompleted || runtime.Get<SceneWireframe>().CurrentViewController is not GameplayViewController)
            Skip(runtime);

        var ruler = GameCore.MatchReferee!.SceneObject.AddComponent<OnboardingProgressionRuler>();
        ruler.Setup(GameCore.MatchReferee, (GameplayViewController)runtime.Get<SceneWireframe>().CurrentViewController!, null);
        var novice = new SceneObject(nameof(Novice)).AddComponent<Novice>();
        var wanted = words.Length > 0 ? $"{words[0]}Step" : "";
        for (var left = LongestMatch; left > 0 && words.Length > 0 && ruler.Exists() && !ruler.CurrentStep.Equals(wanted, StringComparison.OrdinalIgnoreCase); left -= Step)
            Skip(runtime);

        novice.Whim = static () => null;
        for (var left = words.Length > 1 && float.TryParse(words[1], out var seconds) ? seconds : 1; left > 0; left -= Step)
            Skip(runtime);

        if (device != null)
            runtime.Set(device);

        return true;
    }

    private static void Skip(Runtime runtime)
    {
        ((SkippingClock)runtime.Options.RealClock).Skip(Step);
        runtime.Frame(Step);
    }
}
