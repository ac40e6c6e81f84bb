/*
 * Shows which frames take long when chests are opened for the first time in a program. Run opens
 * the main menu with sample data, lets it settle, and then opens a chest three times, tapping
 * through its screen while it times each frame. Between chests it goes back to the main menu, so
 * that each opening starts from the same place. All of it runs on one thread, and time advances
 * only through runtime.Frame.
 */
using Benchmarks.Match;
using Engine;
using Engine.Desktop;
using Engine.Ui;
using Game.Account.Chests;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Screens.Chests;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Protos;
using Thicket.Content;

namespace Benchmarks.Presentation;

/// <summary>Opens the first chests after the start of the program, and prints the longest frames.</summary>
internal static class FirstChest
{
    private const int Chests = 3;
    private const int FramesAtHome = 900, FramesOfChest = 500, FramesBetweenTaps = 50;
    private const double Frame = 1 / 60.0;
    private const double NoticeableMilliseconds = 4;

    public static void Run()
    {
        GameContent.IncludeTypes();
        var runtime = new Runtime();
        using var scope = runtime.Enter();
        DesktopCanvas.Install(runtime);
        SampleScreens.Open<MainMenuController>();
        var account = runtime.Get<MetagameCacheCollection>().Account;
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        // 900 frames are 15 seconds of game time, in which the work of the start can end before
        // anything is timed.
        Wait(FramesAtHome);
        var places = account.Chests.Data.MatchChests;
        // Prepares the answer to the request to open a chest: two rewards, and a blank chest for
        // each place the account has.
        runtime.Get<SampleServer>().Answer("metagame.chestHandler.openMatchChest", _ => new OpenMatchChestAnswer
        {
            Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 50 }, new Reward { Category = RewardCategory.Character, Type = "cat", Amount = 5 } },
            MatchChests = { places.Select(static _ => new DataChest()) },
        });
        for (var chest = 0; chest < Chests; chest++)
        {
            // Puts a chest into the first place again for each round, since ChestRules.Find looks
            // it up there on the next line.
            places[0] = new DataChest { Type = "chest_2", League = 1, UnlockTimestamp = 1 };
            // The opening isn't awaited, because it needs the frames of the loop below to make
            // progress.
            runtime.Get<Game.Screens.Screens>().Open<OpenChestViewController>(new ChestOpening(ChestRules.Find(account, ChestType.MatchChest, 0)!, "benchmark")).Forget();
            for (var frame = 0; frame < FramesOfChest; frame++)
            {
                // Taps in the last frame of each 50, so at 49, 99 and so on up to 499, which makes
                // ten chances a chest. Without an open view, the tap is left out.
                if (frame % FramesBetweenTaps == FramesBetweenTaps - 1 && runtime.Scenes.FindFirst<OpenChestView>() is var view && view.Exists())
                    view.GetComponentsInChildren<Button>().Where(static button => button.Name == "screen").ToList().ForEach(static button => button.Click());

                // Taken after the tap, so the time covers the frame but not the click handlers
                // themselves.
                var start = HeadlessMatch.ThreadMilliseconds();
                runtime.Frame(Frame);
                if (HeadlessMatch.ThreadMilliseconds() - start is > NoticeableMilliseconds and var worked)
                    Console.Write($"frame {frame}: {worked:0.0} ms  ");
            }

            Console.WriteLine();
            // One step back may only close the topmost of several screens, so this repeats until
            // the main menu is on top, with 50 frames each time for the screen to close.
            while (runtime.Get<SceneWireframe>().CurrentViewController!.GetTopMostViewController() is not MainMenuController)
            {
                runtime.Get<SceneWireframe>().OnBackPressed();
                Wait(FramesBetweenTaps);
            }
        }

        void Wait(int frames)
        {
            for (; frames > 0; frames--)
                runtime.Frame(Frame);
        }
    }
}
