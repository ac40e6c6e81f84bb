using System.Numerics;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Thicket.Views;

/// <summary>Shows an animal with its creatures: "Brood.Rat", "Brood.Hippo", "Brood.Bee" or "Brood.Kangaroo".</summary>
/// <remarks>
/// In a picture, the first row shows how the creatures obey and fight, the second
/// how they behave after the enemy's death, the third how they follow their owner.
/// </remarks>
[View]
internal sealed class Brood : Behaviour, IView, IPictured
{
    private const string ViewName = "Brood";
    private const int TileWidth = 640;
    private const int TileHeight = 400;
    private const int Rows = 3;
    private const float DistanceToEnemy = 6;

    /// <summary>Enough time until all creatures are there.</summary>
    private const int FramesToGather = 32 * 60;

    private static readonly Vector3 Place = new(8.6f, 0, -1);

    /// <summary>The frames of the pictures, counted from the beginning of a row.</summary>
    private static readonly int[] Moments = [2, 30, 70, 120, 180, 270];

    private StagedMatch _match = null!;
    private HealthController? _enemy;
    private int _row = -1;
    private int _frame;

    public static bool Show(string name)
    {
        if (name.Split('.') is not [var view, var animal] || !view.Equals(ViewName, StringComparison.OrdinalIgnoreCase))
            return false;

        new SceneObject(ViewName).AddComponent<Brood>()._match = StagedMatch.Play(animal);
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        var strip = new FilmStrip(device, Moments.Length, Rows, TileWidth, TileHeight);
        while (_row < Rows)
            strip.Frame(_row < 0 ? -1 : Array.IndexOf(Moments, _frame), _row, left: 540, bottom: 190);

        strip.Save(file);
    }

    protected override void Update()
    {
        if (_row >= Rows || !_match.IsReady)
            return;

        if (_row < 0 && _frame == 0)
            StagedMatch.Face(_match.Own, Place, -20);

        if (++_frame <= (_row < 0 ? FramesToGather : Moments[^1]))
            return;

        _frame = 0;
        _row++;
        if (_row == 0)
            Send();
        else if (_row == 1)
            Strike(_enemy);
        else if (_row == 2)
            Strike(_match.Own.GetComponent<HealthController>());
    }

    /// <summary>Lets the owner mark an enemy as target. The kangaroo's child attacks whom its mother hits.</summary>
    private void Send()
    {
        var own = _match.Own;
        _enemy = StagedMatch.Face(own, Place, DistanceToEnemy);
        if (own.GetComponent<KangarooSpawnerController>().Exists() && _enemy.Exists())
            _enemy.TakeDamage(1, own.SceneObject, ChangeHealthOrigin.DamageSpear, bypassInvincibility: true, isCritical: false);
        else
            _match.Holders.InputHolder.SpecialInputDown(Vector2.UnitX * 0.6f);
    }

    private static void Strike(HealthController? victim)
    {
        if (victim.Exists())
            victim.TakeDamage(int.MaxValue / 2, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false);
    }
}
