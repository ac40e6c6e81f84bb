using Game.Account.Characters;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Metagame.Characters;
using Game.Screens.Hud;
using Game.Screens.Results;
using Thicket.Roles;

namespace Thicket.Tests;

/// <summary>What players make of their animals at home, and feel in the next match.</summary>
public sealed partial class StrongerAnimalTests : IDisposable
{
    private static readonly RoleOptions Options = RoleOptions.Read(["--port", "7696"], hasHost: false)!;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("accounts");
    private readonly Runtime _runtime;
    private readonly Runtime.Scope _scope;
    private readonly AccountHost _accounts;

    public StrongerAnimalTests()
    {
        GameContent.IncludeTypes();
        _runtime = new Runtime(new RuntimeOptions { PersistentFolder = _folder.FullName });
        _scope = _runtime.Enter();
        _accounts = new AccountHost(Options);
    }

    [Fact]
    public void A_weapon_that_was_made_better_hurts_more_in_matches_also_after_a_restart()
    {
        using var ann = new PlayerProgram(_accounts, hostsMatches: true);
        var before = Strike(ann);
        var animal = ann.Account.Inventory.Data.SelectedCharId;
        ann.Wait(() => ann.Runtime.Get<MetagameInventoryClient>().UpgradeCharacterLevel(animal, ann.Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel("1.1")!));
        Assert.Equal(1u, UpgradeRules.Get(ann.Account, animal).Weapon1.Damage);
        Assert.InRange(Strike(ann), before * 1.11f, before * 1.13f);

        ann.Restart();
        Assert.Equal(1u, UpgradeRules.Get(ann.Account, animal).Weapon1.Damage);
    }

    public void Dispose()
    {
        _accounts.Dispose();
        _scope.Dispose();
        _runtime.Dispose();
        _folder.Delete(recursive: true);
    }

    /// <summary>Plays until the animal has hit somebody with its first weapon.</summary>
    /// <returns>The health that this took.</returns>
    private static int Strike(PlayerProgram player)
    {
        player.Play();
        player.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        int taken;
        using (player.Runtime.Enter())
        {
            var own = player.Runtime.Get<MainPlayerHolder>().Behaviour!;
            var kind = UpgradeRules.Get(player.Account, player.Account.Inventory.Data.SelectedCharId).Weapon1.GetWeaponCategory();
            var origin = Enum.GetValues<ChangeHealthOrigin>().First(origin => origin.ToSkillCategory() == kind);
            var victim = player.Runtime.Scenes.FindAll<PlayerController>().First(other => other != own && other.Profile is { CharacterLevel: 0 }).GetComponent<HealthController>()!;
            var health = victim.CurrentHealth;
            victim.TakeDamage(300, own.SceneObject, origin, bypassInvincibility: true, isCritical: false);
            taken = health - victim.CurrentHealth;
            player.Runtime.Get<MatchExit>().Leave();
        }

        player.Until(() => player.Top is SummaryScreenViewController);
        player.GoBack();
        player.WaitForHome();
        return taken;
    }
}
