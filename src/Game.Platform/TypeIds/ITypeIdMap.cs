namespace Game.Platform.TypeIds;

/// <summary>Entries that can be looked up by id after <see cref="CreateMap"/>, which their asset calls.</summary>
public interface ITypeIdMap
{
    void CreateMap();
}

/// <summary>A map whose ids have the type <typeparamref name="T"/>.</summary>
public interface ITypeIdMap<T> : ITypeIdMap;
