using Game.Account.Modes;
using Game.Match.Cheats;
using Game.Match.Hosting;
using Game.Platform.Cheats;
using Game.Screens.Matches;
using Game.Screens.Navigation;

namespace Game.Screens.Cheats;

/// <summary>Lets developers start matches without any effect on the account, from anywhere in the menus.</summary>
[InMenus]
internal sealed partial class MenuCheats : IDisposable
{
    [Dependency] private partial DebugConsole Console { get; }
    [Dependency] private partial IMatchHost Host { get; }
    [Dependency] private partial MatchEntry Entry { get; }
    [Dependency] private partial ServerDefines Defines { get; }

    private readonly IDisposable? _answers;

    public MenuCheats() => _answers = Defines.CheatsEnabled ? Console.Listen(this) : null;

    public void Dispose() => _answers?.Dispose();

    [Answers] private void LocalMatch(DebugOptionsCheats options) => Practise(options.LocalMatchArena);
    [Answers("LocalMatch")] private void PractiseWithTesters(QaOptions options) => Practise(ArenaType.Arena3);

    [Answers] private void LocalMatchWithTutorialRules() => Practise(GameModeType.TutorialBot2);
    [Answers, Answers("TDMMatch")] private void LocalDeathMatch() => Practise(GameModeType.Deathmatch);
    [Answers] private void LocalOnboardingMatch() => Entry.Play(new MatchWish { Lesson = GameModeType.Onboarding });

    /// <summary>Starts a practice match in an arena. Arenas without rules of their own use those of the practice arena.</summary>
    private void Practise(ArenaType arena)
    {
        var mode = GameModeExtensions.GetGameModeFromArenaType(arena);
        Practise(Host.Matches.HasRuleset(mode.GameModeString()) ? mode : GameModeType.Train);
    }

    private void Practise(GameModeType mode) => Entry.Play(new MatchWish { Practice = mode });
}
