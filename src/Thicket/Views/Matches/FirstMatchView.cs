/*
 * Brings a tutorial match to a chosen moment, so that a picture can be taken of it. Show reads the
 * dotted name, swaps in a NullRenderDevice and lets Begin start a local match in simulated time.
 * Learn then plays the onboarding up to a step, or Watch leaves the player standing in a bot
 * match. Last, the remaining seconds pass and the former device returns. The methods share state
 * through the runtime and GameCore, so Begin must finish before Learn or Watch use the referee.
 */
using System.Globalization;
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Platform.Loading;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Tutorials;
using Thicket.Serve;
using MatchType = Game.Match.Flow.MatchType;

namespace Thicket.Views;

/// <summary>
/// Plays the introduction up to one of its steps: "FirstMatch.Weapons", or "FirstMatch.Heal.3" three seconds after the start of the step.
/// "FirstMatch.Heal.3.Touch" shows the controls for fingers, "FirstMatch.Heal.3.Controller" those for a controller.
/// </summary>
/// <remarks>"Lesson.1.20" shows the first match against bots after 20 seconds, with a player who stands still and is invulnerable.</remarks>
[View]
internal sealed class FirstMatchView : IView
{
    private const string FirstMatch = "FirstMatch";
    private const string Lesson = "Lesson";
    private const float Step = 1f / 30;
    /// <summary>
    /// Limit in simulated seconds, about 12,000 passes of Step, after which Learn stops waiting.
    /// </summary>
    private const float LongestMatch = 400;

    public static bool Show(string name)
    {
        var words = name.Split('.');
        var isFirst = words[0].Equals(FirstMatch, StringComparison.OrdinalIgnoreCase);
        if (!isFirst && !words[0].Equals(Lesson, StringComparison.OrdinalIgnoreCase))
            return false;

        var runtime = Runtime.Current;
        var device = runtime.Find<IRenderDevice>();
        // Stays registered during all passes below. The former device returns only after the last
        // one, and if there was none, this one remains.
        runtime.Set<IRenderDevice>(new NullRenderDevice());
        if (words.Contains("Touch", StringComparer.OrdinalIgnoreCase))
            runtime.Get<InputState>().IsTouchUsed = true;
        else
            runtime.Get<InputState>().SetMousePosition(runtime.Get<Engine.Rendering.Screen>().Size * new Vector2(0.5f, 0.3f));

        var subject = words.Length > 1 ? words[1] : "";
        // "FirstMatch.Heal.3" waits for "HealStep", while "Lesson.2.20" plays the mode
        // "tutorial_bot_2" with the tips of match 2.
        var screen = isFirst ? Begin(runtime, "onboarding", MatchType.TutorialOnboarding) : Begin(runtime, $"tutorial_bot_{subject}", MatchType.TutorialMatch);
        if (isFirst)
            Learn(screen, $"{subject}Step");
        else
            Watch(screen, subject == "2" ? 2 : 1);

        if (words.Contains("Controller", StringComparer.OrdinalIgnoreCase))
        {
            runtime.Get<InputState>().SetButton(GamepadButton.Start, true);
            runtime.Get<InputState>().SetButton(GamepadButton.Start, false);
        }

        // The third word counts only if it is a number: "FirstMatch.Heal.3" passes 3 seconds in
        // about 90 steps, "FirstMatch.Heal.Touch" falls back to 1 second.
        for (var left = words.Length > 2 && float.TryParse(words[2], CultureInfo.InvariantCulture, out var seconds) ? seconds : 1; left > 0; left -= Step)
            ViewTime.Pass(Step);

        if (device != null)
            runtime.Set(device);

        return true;
    }

    private static GameplayViewController Begin(Runtime runtime, string mode, MatchType type)
    {
        runtime.Set(MatchTransport.Create());
        runtime.Set(new MatchExit());
        SampleScreens.LogIn();
        var server = new GameNetworkServer(LocalMetagame.CreateCluster(mode), new QuenzaRoomRemote());
        var player = new GameNetworkClientLocal(LocalMetagame.CreatePlayer(RoleOptions.Read(["--animal", "fox"], hasHost: false)!));
        var match = MatchProgram.CreateFactory(new LoadProgressMap()).CreateLocalMatch(server, player, mode, type);
        GameplayViewController? screen;
        // Waits without a limit for both the gameplay screen and the completed match, because the
        // callers use the screen and the referee at once.
        while ((screen = runtime.Get<SceneWireframe>().CurrentViewController as GameplayViewController) == null || !match.IsCompleted)
            ViewTime.Pass(Step);

        return screen;
    }

    /// <summary>Plays until a step has begun, then stops playing.</summary>
    private static void Learn(GameplayViewController screen, string step)
    {
        var ruler = GameCore.MatchReferee!.SceneObject.AddComponent<OnboardingProgressionRuler>();
        ruler.Setup(GameCore.MatchReferee, screen, null);
        var novice = new SceneObject(nameof(Novice)).AddComponent<Novice>();
        novice.MayHeal = !step.Equals("HealStep", StringComparison.OrdinalIgnoreCase);
        // Checks that the ruler exists before reading its step. An unknown step name is not
        // rejected: time passes until the ruler is gone or the limit is used up.
        for (var left = LongestMatch; left > 0 && ruler.Exists() && !ruler.CurrentStep.Equals(step, StringComparison.OrdinalIgnoreCase); left -= Step)
            ViewTime.Pass(Step);

        novice.Whim = static () => null;
    }

    private static void Watch(GameplayViewController screen, int matchNumber)
    {
        new SceneObject("Tips").AddComponent<TutorialContextualTipRuler>().Setup(screen, matchNumber);
        var players = GameCore.MatchReferee!.PlayersCollection.RealPlayersPool.Players;
        // The collection is fetched once and its count read again after each pass, since
        // players[0] needs at least one entry.
        while (players.Count == 0)
            ViewTime.Pass(Step);

        players[0].GetComponent<HealthController>()!.SetInvincible(true);
    }
}
