namespace Game.Platform.Assets;

/// <summary>Marks a property whose text, or list of texts, names assets that are loaded later. A content check reports names without an asset.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AssetNameAttribute : Attribute;
