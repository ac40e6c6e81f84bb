using System.Security.Cryptography;
using System.Text;
using Game.Account;
using Game.Account.Players;
using Protos;

namespace Backend.Matches;

/// <summary>Lets somebody play who has no account. Only its owner knows the secret, so that nobody else can be the same guest.</summary>
/// <param name="Secret">Drawn anew for every guest.</param>
/// <param name="Character">The key of the guest's animal.</param>
/// <param name="Name">What the others see.</param>
/// <param name="Luggage">What the guest brings along, see <see cref="GuestLuggage"/>.</param>
public sealed record GuestPass(string Secret, string Character, string Name, string Luggage = "")
{
    private const string Kind = "guest";
    private const int SecretBytes = 16;
    private const int LongestName = 20;

    /// <summary>Nobody can use more luggage than fits into this.</summary>
    private const int Longest = 500;

    /// <summary>The guest's id, from which nobody learns the secret.</summary>
    public string PlayerId => new Guid(SHA256.HashData(Encoding.UTF8.GetBytes(Secret)).AsSpan(0, 16)).ToString();

    /// <summary>What the guest shows to be let in.</summary>
    public string AccessToken => $"{Kind}:{Secret}:{Character}:{Luggage}:{Name}";

    /// <summary>Makes a new guest. A name that no match would take, such as a system's long one for its user, is cut or replaced.</summary>
    public static GuestPass Create(string character, string name, string luggage = "")
    {
        var shown = name.Shorten(LongestName);
        while (true)
        {
            var pass = new GuestPass(Convert.ToHexString(RandomNumberGenerator.GetBytes(SecretBytes)), character, IsProperName(shown) ? shown : "Guest", luggage);
            if (MayBeGuest(pass.PlayerId))
                return pass;
        }
    }

    /// <summary>False for ids such as accounts have (UUID version 4), which no guest gets.</summary>
    public static bool MayBeGuest(string playerId) => !Guid.TryParse(playerId, out var id) || id is not { Version: 4, Variant: >= 8 and < 12 };

    /// <summary>Reads a pass that somebody shows; none when it is no proper one.</summary>
    public static GuestPass? Read(string accessToken) =>
        accessToken.Length <= Longest && accessToken.Split(':', 5) is [Kind, { Length: SecretBytes * 2 } secret, var character, var luggage, var name] && IsProperName(name)
            ? new GuestPass(secret, character, name, luggage)
            : null;

    /// <summary>The guest as match servers need him; none when there is no such animal. Everybody plays alone.</summary>
    /// <param name="bringsLuggage">He plays among his like, and not against players who had to earn what they have.</param>
    internal GetPlayerProfileAnswer? CreateProfile(ConfigGameInfo config, bool bringsLuggage)
    {
        if (config.ConfigChars.All(character => character.Id != Character))
            return null;

        var profile = new GetPlayerProfileAnswer { Id = PlayerId, Name = Name, Char = Character, TeamId = PlayerId };
        GuestLuggage.Unpack(bringsLuggage ? Luggage : "", profile, config);
        return profile;
    }

    /// <summary>Without the secret, so that it stands in no log.</summary>
    public override string ToString() => $"{Kind} {Name}";

    private static bool IsProperName(string name) =>
        !string.IsNullOrWhiteSpace(name) && name.Length <= LongestName && !name.Any(char.IsControl) && !ForbiddenWords.AreInName(name);
}
