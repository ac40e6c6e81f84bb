using System.Globalization;
using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>The bar at the top: the time of the match, the number of players left, and the player's own results.</summary>
public sealed partial class TopBarGameInfo : UiBehaviour
{
    /// <summary>One element for each star that a match can bring.</summary>
    [Part] private RectTransform _stars = null!;
    [Part] private SceneObject _bar = null!;

    private bool _disabledForced;
    private int _shownSecond = -1;

    [Bind] public partial string Time { get; set; } = "0:00";
    [Bind] public partial int PlayersAlive { get; set; }

    /// <summary>Whether the number includes guards, which players would not expect without a sign.</summary>
    [Bind] public partial bool CountsGuards { get; set; }

    [Bind] public partial int Kills { get; set; }
    [Bind] public partial string Trophies { get; set; } = "0";

    [Bind] public partial bool ShowsTime { get; set; } = true;

    /// <summary>Whether the number of living players is visible. It is hidden in modes with respawns, where it does not change.</summary>
    [Bind] public partial bool ShowsPlayersAlive { get; set; } = true;

    [Bind] public partial bool ShowsKills { get; set; } = true;
    [Bind] public partial bool ShowsTrophies { get; set; }
    [Bind] public partial bool ShowsStars { get; set; }

    /// <summary>Stars that the player has earned.</summary>
    public int Stars { get; private set; }

    public int MostStars => _stars.ChildCount;

    /// <param name="force">Whether <see cref="EnableBar"/> has no effect until this method is called without it.</param>
    public void DisableBar(bool force)
    {
        _disabledForced = force;
        _bar.SetActive(false);
    }

    public void EnableBar()
    {
        if (!_disabledForced)
            _bar.SetActive(true);
    }

    /// <summary>Hides the player's own results, while the player only watches.</summary>
    public void HideOwnSuccess() => ShowsKills = ShowsTrophies = ShowsStars = false;

    public void SetTime(int seconds)
    {
        if (_shownSecond == seconds)
            return;

        _shownSecond = seconds;
        Time = string.Create(CultureInfo.InvariantCulture, $"{seconds / 60}:{seconds % 60:00}");
    }

    public void SetPlayerTrophies(int trophies) => Trophies = (trophies >= 1 ? "+" : "") + trophies.ToString(CultureInfo.InvariantCulture);

    public void SetPlayerStars(int stars)
    {
        Stars = stars;
        for (var i = 0; i < _stars.ChildCount; i++)
            StarAt(i).SetActive(i < stars);
    }

    public Vector3 GetStarPosition(int index) => _stars.GetChild(Math.Clamp(index, 0, _stars.ChildCount - 1)).Position;

    /// <summary>The star within its place.</summary>
    private SceneObject StarAt(int index) => _stars.GetChild(index).GetChild(0).SceneObject;
}
