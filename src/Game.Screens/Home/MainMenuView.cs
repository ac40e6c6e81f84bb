/*
 * Exposes the home screen's stage, drawer and league panel, and finds a team member's element by
 * searching the view's children anew on each call.
 */
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Teams;

namespace Game.Screens.Home;

public sealed partial class MainMenuView : CanvasView
{
    [Part] public HomeStage Stage { get; private set; } = null!;
    [Part] public MainMenuDrawer Drawer { get; private set; } = null!;
    [Part] public LeaguePanel League { get; private set; } = null!;

    /// <summary>The element of a team member; none if the member has left.</summary>
    public RectTransform? FindMate(string playerId)
    {
        var slot = Array.Find(GetComponentsInChildren<TeamSlot>(), slot => slot.Place.Member?.Id == playerId);
        if (slot.Exists())
            return slot.RectTransform;

        // Reached only when no slot holds the member, so a slot wins over a face if both show the
        // same player.
        var face = Array.Find(GetComponentsInChildren<TeamFaceView>(), face => face.Place.Member?.Id == playerId);
        return face.Exists() ? face.RectTransform : null;
    }
}
