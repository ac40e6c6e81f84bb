using System.Globalization;
using System.IO.Compression;
using System.Text.Json;
using Game.Account.Shop;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Thicket.Play;
using Thicket.Serve;

namespace Thicket.Tests;

/// <summary>Backward compatibility: players keep their accounts and settings when they update from an older build.</summary>
/// <remarks>
/// Each archive in OldGames is the folder of a player who has hosted and played with the build of that day.
/// When the game begins to store something that older builds did not have, add another archive.
/// </remarks>
public sealed class OldGameTests : IDisposable
{
    private const int SecondsOfDay = 24 * 60 * 60;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("old");
    private AccountHost? _accounts;

    /// <param name="day">The current date. It may be before all dates in the files, after the machine's clock was corrected.</param>
    [Theory]
    [InlineData("2030-05-02")]
    [InlineData("2029-05-01")]
    public void A_player_of_25_December_finds_everything_after_the_update(string day)
    {
        Unpack();
        var facts = ReadFacts();
        using var ann = Start(day);
        ann.Wait(2);
        using var _ = ann.Runtime.Enter();
        var player = ann.Account.Player.Data;
        Assert.Equal(("Oldtimer", 132u, 526, 45), (player.Name, player.Trophies, ann.Account.Wallet.Gold, ann.Account.Wallet.Gems));
        Assert.Equal("Old Oaks", ann.Account.Clan.Data.Name);
        Assert.True(ann.Runtime.Get<HomeGrowth>().HasEverything);
        Assert.Equal((false, "de"), (PlayerPreferences.SoundFxOn, PlayerPreferences.Language));

        var tomorrow = (ulong)ann.Runtime.Get<MetagameCacheCollection>().Clock.Now() + SecondsOfDay;
        Assert.InRange(ann.Account.Chests.Data.MatchChests[0].UnlockTimestamp, 1u, tomorrow);
        Assert.InRange(ann.Account.Offers.Data.OfferBundles[OfferBundles.Daily].Expiration, 1u, tomorrow);

        ann.Runtime.Get<PreferenceStore>().Save();
        Assert.Empty(facts.Except(ReadFacts()));
        Assert.Empty(_folder.GetFiles("*.unreadable").Concat(_folder.GetFiles("*.damaged*")));
    }

    /// <summary>A power cut has left a file incomplete.</summary>
    /// <param name="name">The incomplete file.</param>
    /// <param name="isKnown">Whether the account can still be opened.</param>
    [Theory]
    [InlineData("accounts.db", false)]
    [InlineData("preferences.json", true)]
    [InlineData("protected.dat", false)]
    [InlineData("protected.key", false)]
    public void Half_a_file_keeps_nobody_from_playing_and_is_put_aside(string name, bool isKnown)
    {
        Unpack();
        using (var file = File.OpenWrite(Path.Combine(_folder.FullName, name)))
            file.SetLength(file.Length / 2);

        using var ann = Start("2030-05-02");
        Assert.Equal(isKnown, ann.Account.Player.Data.Name == "Oldtimer");
        Assert.Single(_folder.GetFiles("*.unreadable").Concat(_folder.GetFiles("accounts.db.damaged*")));
    }

    public void Dispose() => _accounts?.Dispose();

    private void Unpack()
    {
        using var files = typeof(OldGameTests).Assembly.GetManifestResourceStream("2026-12-25.zip")!;
        ZipFile.ExtractToDirectory(files, _folder.FullName);
    }

    private PlayerProgram Start(string day) => new(
        _folder,
        () => AccountServices.Use(_accounts = new AccountHost(RoleOptions.Read(["--port", $"{FreePort.Find()}"], hasHost: false)!)),
        DateTime.Parse(day, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal));

    /// <summary>The names of all stored preferences.</summary>
    private string[] ReadFacts()
    {
        using var file = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(_folder.FullName, "preferences.json")));
        return [.. file.RootElement.EnumerateObject().Select(static fact => fact.Name)];
    }
}
