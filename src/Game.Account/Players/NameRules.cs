using System.Text;
using System.Text.RegularExpressions;
using Game.Account.Routes;

namespace Game.Account.Players;

/// <summary>Checks and changes players' names.</summary>
public static partial class NameRules
{
    /// <summary>The maximum length in UTF-16 code units, so a rare Chinese character counts as two.</summary>
    public const int LongestName = 12;

    private const string Unfit = "QOR-422";

    /// <summary>Characters that count as letters or symbols but are invisible: Korean fillers, and the empty character of Braille.</summary>
    private const string EmptyLetters = "\u115f\u1160\u3164\uffa0\u2800";

    public static int GetPrice(PlayerAccount account) => account.Config.PlayerConfig.GetChangeNameCost((int)account.Player.Data.ChangeNameCount);

    public static bool IsProper(string name) =>
        name.Length is > 0 and <= LongestName && name.Trim() == name && name.EnumerateRunes().All(static letter => (Rune.IsLetterOrDigit(letter) && IsVisible(letter)) || letter.Value == ' ') && !ForbiddenWords.AreInName(name);

    /// <summary>True if a character is visible.</summary>
    public static bool IsVisible(Rune sign) =>
        (Rune.IsLetterOrDigit(sign) || Rune.IsSymbol(sign) || Rune.IsPunctuation(sign)) && !(sign.IsBmp && EmptyLetters.Contains((char)sign.Value, StringComparison.Ordinal));

    /// <summary>One of the <see cref="QuenzaCodes"/> that tells why the player cannot have the name now; null if the name is possible.</summary>
    public static string? FindObstacle(PlayerAccount account, string name, long now)
    {
        var player = account.Player.Data;
        if (!IsProper(name) || name == player.Name)
            return Unfit;

        return (long)player.ChangeNameAvailableAt > now || player.Gems < GetPrice(account) ? QuenzaCodes.PreconditionFailed : null;
    }

    /// <summary>Creates a name for a player who has chosen none.</summary>
    /// <param name="player">The word for "player" in the player's language.</param>
    /// <param name="draw">Returns a random number from the first argument up to, but excluding, the second.</param>
    public static string RandomName(string player, Func<int, int, int> draw) => $"{player} {draw(10_000, 99_999)}";

    /// <summary>True if the game has created the name, in any of its languages.</summary>
    public static bool IsRandomName(string name) => RandomNames.IsMatch(name);

    /// <summary>Replaces a name that contains forbidden words. The player can choose another one at once.</summary>
    /// <param name="draw">See <see cref="RandomName"/>.</param>
    public static void Sanitize(PlayerAccount account, Func<int, int, int> draw)
    {
        var player = account.Player.Data;
        if (!ForbiddenWords.AreInName(player.Name))
            return;

        (player.Name, player.NameSanitized, player.ChangeNameAvailableAt) = (RandomName("Player", draw), true, 0);
        account.Player.Touch();
    }

    /// <exception cref="RequestException">The player cannot have the name now.</exception>
    public static void Change(PlayerAccount account, string name, long now)
    {
        if (FindObstacle(account, name, now) is { } obstacle)
            throw new RequestException(obstacle);

        var player = account.Player.Data;
        player.Gems -= GetPrice(account);
        player.Name = name;
        player.NameSanitized = false;
        player.ChangeNameCount++;
        player.ChangeNameAvailableAt = (ulong)now + account.Config.PlayerConfig.GetChangeNameCooldownInSecs();
        account.Player.Touch();
    }

    [GeneratedRegex("^(You|Player|Spieler|Jugador|Joueur|Giocatore|プレイヤー|플레이어|Jogador|Игрок|Oyuncu|玩家)( [0-9]+)?$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex RandomNames { get; }
}
