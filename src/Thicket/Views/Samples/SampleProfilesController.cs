/*
 * Shows a player's profile beside a current animal and three others. Sample furnishes the account.
 */
using Engine.Ui;
using Game.Account;
using Game.Metagame;
using Game.Metagame.Players;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Players;

namespace Thicket.Views;

/// <summary>A player's card, and the animals that can use an item.</summary>
[Screen]
internal sealed partial class SampleProfilesController : MenuController<SampleProfilesView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>
    /// Made anew on each read from the sample description and the account's config, whereas the
    /// animals below are created once.
    /// </summary>
    [Bind] public MetagamePlayerProfile Profile => new(ProfileSamples.Describe(), Caches.Account.Config);
    [Bind] public ShownCharacter Current { get; } = new("cat");
    [Bind] public IReadOnlyList<ShownCharacter> Others { get; } = [new("lion"), new("owl"), new("rhino")];

    [Sample] private static void Sample(PlayerAccount account) => ProfileSamples.Furnish(account);
}
