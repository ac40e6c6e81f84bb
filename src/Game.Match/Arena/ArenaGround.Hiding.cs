using System.Numerics;
using Engine.Rendering;
using Game.Match.Visibility;

namespace Game.Match.Arena;

/// <remarks>Who is in a thicket is seen only by those who are close to him in the same one.</remarks>
public partial class ArenaGround
{
    private void AddHidingPlaces(GroundShape[] shapes, BiomeManager biomes)
    {
        byte number = 0;
        foreach (var shape in shapes)
        {
            if (shape.Kind != GroundLayer.Thicket)
                continue;

            // Shapes that touch are one thicket.
            var place = shape.Points[0].AsVector2();
            if (Map[place] is not { Type: BiomeType.BushDefault, Id: 0 } || number == byte.MaxValue)
                continue;

            Map.Number(place, ++number);
            var thicket = new SceneObject("Thicket", SceneObject);
            thicket.AddComponent<VisibilityInjectorController>().Configuration =
                new VisibilityConfig { Type = VisibilityType.Grass, IsVisibleByRadius = true, SetVisibleAfterAction = true };
            biomes.InjectObject(thicket, BiomeType.BushDefault, number);
        }
    }
}
