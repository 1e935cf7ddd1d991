namespace Zell.Vantor;

// Modules that the program can reach but doesn't call.

public interface IService : IVantorModule;

public interface IDirectMessage : IVantorModule;

public interface IZellHttpHeaders : IVantorModule;

public interface ILiveops : IVantorModule;

public interface IAds : IVantorModule;

public interface INotification : IVantorModule;
