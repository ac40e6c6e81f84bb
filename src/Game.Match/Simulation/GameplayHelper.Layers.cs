/*
 * Turns layer names into bit masks once, when the Cache is built, so that the mask properties only
 * read stored numbers. The same Cache holds the scratch buffers that the range and cone queries of
 * GameplayHelper fill, so two queries of one kind must not overlap.
 */
using Engine.Physics;

namespace Game.Match.Simulation;

/// <remarks>The layer masks of the match.</remarks>
public static partial class GameplayHelper
{
    public static int PlayerAliveMask => Current.Player;
    public static int PlayerMask => Current.AnyPlayer;
    public static int PlayerDamageMask => Current.Player;
    public static int DroppableMask => Current.Droppable;
    public static int ObstacleMask => Current.Obstacle;
    public static int ObstacleHitMask => Current.ObstacleHit;
    public static int ObstaclesProjectileHitMask => Current.ObstaclesProjectileHit;
    public static int DodgeMask => Current.Dodge;
    public static int NoCollision => Current.NoCollision;
    public static int FlyingMask => Current.Flying;

    [Dependency] private static partial Cache Current { get; }

    public static int CombineMask(int mask1, int mask2) => mask1 | mask2;

    private sealed class Cache
    {
        public int Player { get; } = LayerMask.Of("Player");
        /// <summary>
        /// Also matches players on the PlayerUnderWater and Dodge layers, which Player alone
        /// misses.
        /// </summary>
        public int AnyPlayer { get; } = LayerMask.Of("Player", "PlayerUnderWater", "Dodge");
        public int Droppable { get; } = LayerMask.Of("Droppable");
        public int VisibleObjectsInRange { get; } = LayerMask.Of("Droppable", "Player");
        public int Obstacle { get; } = LayerMask.Of("Obstacle");
        public int ObstacleHit { get; } = LayerMask.Of("Obstacle", "ObstacleBombPass", "ObstacleProjectilePass");
        /// <summary>
        /// Leaves out ObstacleProjectilePass, so a ray with this mask goes through such obstacles,
        /// while ObstacleHit stops at them.
        /// </summary>
        public int ObstaclesProjectileHit { get; } = LayerMask.Of("Obstacle", "ObstacleBombPass");
        public int Dodge { get; } = LayerMask.Of("Dodge");
        public int NoCollision { get; } = LayerMask.Of("NoCollision");
        public int Flying { get; } = LayerMask.Of("Flying");

        /// <summary>
        /// The length caps one range query at 50 colliders; the query empties the buffer afterwards
        /// to drop its references.
        /// </summary>
        public Collider[] Colliders { get; } = new Collider[MostColliders];
        public Collider[] PlayersInAngle { get; } = new Collider[MostPlayersInAngle];
        public List<SceneObject> SceneObjects { get; } = new(MostColliders);
    }
}
