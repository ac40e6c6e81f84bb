/*
 * Keeps what SetSkillProfile was last given, so a test can read which skill was dropped, how and
 * by whom.
 */
using System.Numerics;
using Game.Match.Characters;
using Game.Match.World;

namespace Game.Tests.Match.Inventory;

/// <summary>Something that lies there.</summary>
public sealed partial class Booty : DroppableController
{
    /// <summary>
    /// Null until SetSkillProfile has been called, despite the type.
    /// </summary>
    public SkillProfile Skill { get; private set; } = null!;
    public DropOrigin Origin { get; private set; }
    public uint OriginNetId { get; private set; }

    public override void SetSkillProfile(SkillProfile skillProfile, DropOrigin origin, uint dropOriginNetId) =>
        (Skill, Origin, OriginNetId) = (skillProfile, origin, dropOriginNetId);

    public override void OnPlayerDiedDrop(Vector3 newPosition, Vector3 lastPosition)
    {
    }
}
