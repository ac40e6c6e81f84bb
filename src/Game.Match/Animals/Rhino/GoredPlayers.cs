using System.Numerics;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Players that a rhino carries on its horn. Server and clients each keep their own list.</summary>
internal sealed class GoredPlayers(ChargedHornController rhino)
{
    private const float HornLength = 2.5f;
    private const float BodyRadius = 0.5f;
    private const int TicksBetweenWounds = 20;

    private readonly List<Captive> _captives = [];

    public int Count => _captives.Count;

    public bool Contains(PlayerController player) => IndexOf(player) >= 0;

    /// <summary>Adds a player, who can neither move nor act while the rhino carries them.</summary>
    public void Add(PlayerController player)
    {
        var captive = new Captive(player, rhino.SceneObject, LockOrigin.ChargedHornGored);
        _captives.Add(captive);
        captive.Seize();
        captive.Tie(-1);
    }

    /// <summary>Hurts a player for as long as the rhino carries them.</summary>
    public void Wound(PlayerController player, StatusBehaviour gored, int damage)
    {
        if (player.GetComponent<StatusSystem>() is not { } statuses)
            return;

        var attributes = new Dictionary<string, float>
        {
            [StatusAttributes.DamageTick] = TicksBetweenWounds,
            [StatusAttributes.Damage] = damage,
            [StatusAttributes.AttackerId] = rhino.NetId,
        };
        statuses.Apply(gored, null, rhino.NetId, attributes, EffectType.None);
    }

    /// <summary>Moves the carried players to the front of the rhino, but not into or behind a wall along which it runs.</summary>
    public void Carry(Vector3 direction)
    {
        var way = GameplayHelper.MeasureWay(GameplayHelper.ObstacleHitMask, rhino.Transform.Position, direction, HornLength, BodyRadius);
        foreach (var captive in _captives)
            captive.Drag(rhino.Transform.Position + direction * way);
    }

    /// <summary>Adds the carried players to a list, or only those who have died or left the match.</summary>
    public void Collect(List<PlayerController> into, bool onlyLost)
    {
        foreach (var captive in _captives)
        {
            if (!onlyLost || !captive.IsAlive)
                into.Add(captive.Player);
        }
    }

    public void Release(PlayerController player, StatusBehaviour? gored)
    {
        var index = IndexOf(player);
        if (index < 0)
            return;

        _captives[index].Untie();
        _captives[index].LetGo();
        _captives.RemoveAt(index);
        if (gored.Exists() && player.Exists() && player.GetComponent<StatusSystem>() is { } statuses)
            statuses.Remove(gored, rhino.NetId);
    }

    public void ForEachAlive(Action<PlayerController> action)
    {
        // The action may kill players, which changes the list.
        foreach (var captive in _captives.ToArray())
        {
            if (captive.IsAlive)
                action(captive.Player);
        }
    }

    private int IndexOf(PlayerController player) => _captives.FindIndex(captive => captive.Player == player);
}
