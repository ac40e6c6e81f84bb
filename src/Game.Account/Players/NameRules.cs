using Game.Account.Routes;

namespace Game.Account.Players;

/// <summary>What players may call themselves, and what another name costs.</summary>
public static class NameRules
{
    public const int LongestName = 12;

    private const string Unfit = "QOR-422";

    public static int GetPrice(PlayerAccount account) => account.Config.PlayerConfig.GetChangeNameCost((int)account.Player.Data.ChangeNameCount);

    public static bool IsProper(string name) => name.Length is > 0 and <= LongestName && name.Trim() == name && name.All(static letter => char.IsLetterOrDigit(letter) || letter == ' ');

    /// <summary>Says by one of <see cref="QuenzaCodes"/> why the player cannot have the name now; none when he can.</summary>
    public static string? FindObstacle(PlayerAccount account, string name, long now)
    {
        var player = account.Player.Data;
        if (!IsProper(name) || name == player.Name)
            return Unfit;

        return (long)player.ChangeNameAvailableAt > now || player.Gems < GetPrice(account) ? QuenzaCodes.PreconditionFailed : null;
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
}
