using Protos;

namespace Game.Account.TowerOfFortune;

/// <summary>The kind of a floor of the tower.</summary>
public enum TowerOfFortuneFloorKind
{
    /// <summary>A guard stands behind one of the doors.</summary>
    Normal,

    /// <summary>There is no guard.</summary>
    Lucky,

    /// <summary>The last floor, where the grand prize waits and no guard.</summary>
    SuperLucky,
}

/// <summary>A floor of the tower.</summary>
/// <param name="Number">From 0 at the bottom.</param>
public readonly record struct TowerOfFortuneFloor(int Number, TowerOfFortuneFloorKind Kind)
{
    /// <summary>The number that players see, from 1.</summary>
    public int DisplayNumber => Number + 1;

    public bool HasGuard => Kind == TowerOfFortuneFloorKind.Normal;
}

/// <summary>Reads the floors of a tower. Numbers above the last floor mean the last one.</summary>
public static class TowerFloors
{
    extension(TofInstance tower)
    {
        /// <summary>The number of the last floor, from 0.</summary>
        public int Top => tower.NumberOfFloors - 1;

        /// <summary>The probability, from 0 to 1, that a door on this floor hides the
        /// guard. Floors without a value have that of the last floor with one.</summary>
        public double GetDanger(int floor) => tower.FloorData.Count == 0 ? 0 : tower.FloorData[Math.Clamp(floor, 0, tower.FloorData.Count - 1)].GuardProbability;

        public TowerOfFortuneFloor GetFloor(int number)
        {
            number = Math.Clamp(number, 0, Math.Max(0, tower.Top));
            return new(number, tower.GetDanger(number) > 0 ? TowerOfFortuneFloorKind.Normal : number == tower.Top ? TowerOfFortuneFloorKind.SuperLucky : TowerOfFortuneFloorKind.Lucky);
        }

        /// <summary>The next higher floor of this kind; the last floor if there is none.</summary>
        public TowerOfFortuneFloor FindNext(int from, TowerOfFortuneFloorKind kind) => tower.FindNext(from, floor => floor.Kind == kind);

        /// <summary>The next higher floor without a guard; the last floor if there is none.</summary>
        public TowerOfFortuneFloor FindNextLucky(int from) => tower.FindNext(from, static floor => !floor.HasGuard);

        private TowerOfFortuneFloor FindNext(int from, Func<TowerOfFortuneFloor, bool> isWanted)
        {
            for (var number = tower.GetFloor(from).Number + 1; number < tower.Top; number++)
            {
                if (tower.GetFloor(number) is var floor && isWanted(floor))
                    return floor;
            }

            return tower.GetFloor(tower.Top);
        }
    }
}
