using System.Security.Cryptography;
using System.Text;
using Game.Account;
using Game.Account.Players;
using Protos;

namespace Backend.Matches;

/// <summary>Access token of a player without an account. Only the owner knows the secret, so nobody else can impersonate the guest.</summary>
/// <param name="Secret">Random, new for every guest.</param>
/// <param name="Character">The key of the guest's animal.</param>
/// <param name="Name">The name that other players see.</param>
/// <param name="Luggage">The guest's equipment, see <see cref="GuestLuggage"/>.</param>
public sealed record GuestPass(string Secret, string Character, string Name, string Luggage = "")
{
    private const string Kind = "guest";
    private const int SecretBytes = 16;
    private const int LongestName = 20;

    /// <summary>The maximum length of an access token in characters, more than any valid one needs.</summary>
    private const int MaxTokenLength = 500;

    /// <summary>The guest's id, a hash that does not reveal the secret.</summary>
    public string PlayerId => new Guid(SHA256.HashData(Encoding.UTF8.GetBytes(Secret)).AsSpan(0, 16)).ToString();

    /// <summary>The pass as text, which the client sends to enter a match.</summary>
    public string AccessToken => $"{Kind}:{Secret}:{Character}:{Luggage}:{Name}";

    /// <summary>Creates a new guest. A name that matches would refuse is cut or replaced.</summary>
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

    /// <summary>False for ids of accounts (UUID version 4), which no guest can have.</summary>
    public static bool MayBeGuest(string playerId) => !Guid.TryParse(playerId, out var id) || id is not { Version: 4, Variant: >= 8 and < 12 };

    /// <summary>Parses a pass; null if it is invalid.</summary>
    public static GuestPass? Read(string accessToken) =>
        accessToken.Length <= MaxTokenLength && accessToken.Split(':', 5) is [Kind, { Length: SecretBytes * 2 } secret, var character, var luggage, var name] && IsProperName(name)
            ? new GuestPass(secret, character, name, luggage)
            : null;

    /// <summary>The guest's profile for match servers; null if the animal does not exist. Guests are never in a team.</summary>
    /// <param name="bringsLuggage">True if the guest may use the equipment, which
    /// holds only among guests: players with accounts had to earn theirs.</param>
    internal GetPlayerProfileAnswer? CreateProfile(ConfigGameInfo config, bool bringsLuggage)
    {
        if (config.ConfigChars.All(character => character.Id != Character))
            return null;

        var profile = new GetPlayerProfileAnswer { Id = PlayerId, Name = Name, Char = Character, TeamId = PlayerId };
        GuestLuggage.Unpack(bringsLuggage ? Luggage : "", profile, config);
        return profile;
    }

    /// <summary>Omits the secret, so that it never appears in a log.</summary>
    public override string ToString() => $"{Kind} {Name}";

    private static bool IsProperName(string name) =>
        name.EnumerateRunes().Any(NameRules.IsVisible) && name.Length <= LongestName && !name.Any(char.IsControl) && !ForbiddenWords.AreInName(name);
}
