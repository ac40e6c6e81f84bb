/*
 * Prepares the match that the item tests share and offers short ways to act on its players. Bob
 * joins when the test object is created, and Ann joins when the test calls Join with the items she
 * should wear. Actions and most checks run on the server's copy of a player, while CountSeen looks
 * through Bob's client. The test framework creates a new object for each test and disposes of it
 * afterwards, so no match is shared between tests.
 */
using System.Numerics;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests.Flow;
using Protos;

namespace Game.Match.Tests.Items;

/// <summary>A match in which Ann wears items, and Bob stands beside her.</summary>
public abstract class ItemMatch : IDisposable
{
    /// <summary>
    /// Match is created by its initializer, which runs before this body, so Bob can join here.
    /// </summary>
    private protected ItemMatch() => Bob = Match.Join("bob");

    private protected OpenMatch Match { get; } = OpenMatch.Dedicated();

    private protected Visitor Bob { get; }

    public void Dispose() => Match.Dispose();

    /// <summary>
    /// Character and profile are set before Ann joins, as the match takes them from there. Each
    /// item has level 10. Bob ends up 3 units from Ann, and the wait lets the clients see both in
    /// place.
    /// </summary>
    private protected Visitor Join(params string[] items)
    {
        Match.Characters["ann"] = "cat";
        Match.Profiles["ann"] = new GetPlayerProfileAnswer { Items = new PlayerProfileItems { Items = { items.Select(static key => new PlayerProfileItem { Key = key, Level = 10 }) } } };
        var ann = Match.Join("ann");
        Do(ann, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(10, 0, 0)));
        Do(Bob, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(10, 0, -3)));
        Match.Wait(1);
        return ann;
    }

    /// <summary>
    /// The weapon is given in its uncommon form, and whatever it replaces is ignored.
    /// </summary>
    private protected void Give(Visitor player, SkillCategory weapon) =>
        Do(player, own => own.GetComponent<GameInventoryController>()!.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(weapon).GetSkillProfile(SkillRarity.Uncommon)!, out _));

    /// <summary>Runs the action on the server's copy of a player.</summary>
    private protected void Do(Visitor player, Action<PlayerController> action) => Match.ServerSide.Run(() => action(Match.ServerSide.Find(player.Own!)));

    /// <summary>
    /// Only looks the player up. Unlike Health, it does not switch to the server's side, so calls
    /// that go on to work with components belong inside Do or ServerSide.Run.
    /// </summary>
    private protected PlayerController Server(Visitor player) => Match.ServerSide.Find(player.Own!);

    private protected HealthController Health(Visitor player) => Match.ServerSide.Run(() => Server(player).GetComponent<HealthController>()!);

    /// <summary>
    /// There is no attacker, so nobody is credited with the death, and invincibility does not
    /// prevent it.
    /// </summary>
    private protected static void Kill(PlayerController player) =>
        player.GetComponent<HealthController>()!.TakeDamage(30_000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);

    /// <summary>
    /// The name is that of the status in the config. The comparison uses its key, and the server's
    /// state decides.
    /// </summary>
    private protected bool Has(Visitor player, string status) => Match.ServerSide.Run(() =>
        Server(player).GetComponent<StatusSystem>()!.HasBehaviourActive(GameCore.Config.Load<StatusBehaviour>(status)!.BehaviourKey));

    /// <summary>
    /// Checks up to 30 times with waits of 0.05, about 1.5 in all, and returns as soon as the
    /// evidence is there. The evidence is asked once more at the end, so asking must not change
    /// anything.
    /// </summary>
    private protected bool Soon(Func<bool> evidence)
    {
        for (var i = 0; i < 30 && !evidence(); i++)
            Match.Wait(0.05);

        return evidence();
    }

    /// <summary>
    /// Counts on Bob's client, over the whole scene and not just around Ann.
    /// </summary>
    private protected int CountSeen<T>() where T : class => Bob.Side.Run(static () => Runtime.Current.Scenes.FindAll<T>().Length);
}
