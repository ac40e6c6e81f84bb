/*
 * Plays a jumping jar when the piggy bank is full and holds the player there until the jar has
 * jumped often enough. Presenting the screen records the animation as played, starts the sounds
 * and launches an endless loop, which alone sets the flag that lets a tap or the back key close
 * the screen.
 */
using Engine.Ui;
using Game.Account;
using Game.Metagame.PiggyBank;
using Game.Platform.Sound;
using Game.Screens.Navigation;

namespace Game.Screens.PiggyBank;

public sealed partial class PiggyBankFullOverlayView : CanvasView
{
    [Part] public PiggyJar Jar { get; private set; } = null!;
}

/// <summary>Celebrates that the piggy bank is full. Taps are ignored until the animation has ended, so that nobody skips it by accident.</summary>
[Screen("PiggyBankFullOverlay"), HoldsOthers, CanWait("CreatePiggyBankFullOverlayViewController")]
public sealed partial class PiggyBankFullOverlayViewController : ViewControllerImplementation<PiggyBankFullOverlayView>
{
    private const int Jumps = 5;
    private const float SecondsBetweenJumps = 1.2f;

    [Dependency] private partial MetagamePiggyBankCache Bank { get; }

    /// <summary>Whether the animation has ended, and a tap closes the screen.</summary>
    [Bind] public partial bool IsOver { get; private set; }

    protected override void Present()
    {
        base.Present();
        // Recorded at the start, so the mark is set even if the screen goes away before the last
        // jump.
        Bank.MarkPiggyBankFullAnimationPlayed();
        SoundsManager.Play(SoundType.PiggyBankStartAnim, ViewInstance.SceneObject);
        SoundsManager.Play(SoundType.PiggyBankAnimLoopPlay, ViewInstance.SceneObject);
        Dance().Forget();
    }

    protected override void Dismiss()
    {
        // Pairs with the loop sound started in Present.
        SoundsManager.Play(SoundType.PiggyBankAnimLoopStop, ViewInstance.SceneObject);
        base.Dismiss();
    }

    protected override void OnBackPressed() => Leave();

    [Handler]
    private void Leave()
    {
        if (IsOver)
            Close();
    }

    private async Task Dance()
    {
        // Has no end condition, so the jar keeps jumping after the screen may be closed; only the
        // view's disappearance ends it.
        for (var jumps = 1; ; jumps++)
        {
            await GameTask.Delay(SecondsBetweenJumps);
            if (!ViewInstance.Exists())
                return;

            // True from the fifth jump on, 5 × 1.2 = 6 seconds after presenting.
            IsOver = jumps >= Jumps;
            ViewInstance.Jar.Jump();
        }
    }

    [Sample] private static void Sample(PlayerAccount account) => PiggyBankSamples.Fill(account, 9);
}
