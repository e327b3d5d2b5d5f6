// The constants, not the garbage collector.
global using GC = Zomvara.GC;
